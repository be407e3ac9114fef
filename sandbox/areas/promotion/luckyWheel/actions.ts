/*
 * Runs a prize wheel with a number of tries per day. A click checks the tries left, stores a win,
 * completes the day's wheel task and returns the ids of prize and win; the user later sends a
 * delivery address for that win. There is no counter of tries: they follow from the tables of wins
 * and extra tries, so each spin has to leave a win row.
 */
import type { Delivery } from '@/areas/promotion/luckyWheel/api'
import { isMobile } from '../../../core/fields'
import type { Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { people, picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { today } from '../calendar'
import { prizeDraw } from '../draw/prizes'
import { completeTask } from '../points/tasks'

const activityId = 1
const dailyTries = 3

/**
 * Ids follow the order of the rows, starting at 1, and wins store them. Moving a row would change
 * what a stored win refers to.
 */
const prizes = (
  [
    ['降噪耳机', 'headphone', 39900, 1],
    ['鲜花饼', 'moon-cake', 2990, 20],
    ['保温杯', 'thermos', 3600, 10],
    ['多肉盆栽', 'cactus', 2990, 20],
    ['云雾绿茶', 'tin-of-green-tea', 12800, 3],
    ['帆布袋', 'shopping-bags', 1200, 26],
    ['抱枕小熊', 'teddy-bear', 9900, 5],
    ['晴雨伞', 'umbrella', 3900, 15],
    ['神秘礼盒', 'wrapped-gift', 6600, 0],
  ] as const
).map(([title, emoji, cents, weight], index) => ({ id: index + 1, title, emoji, cents, weight }))
export const wheelDraw = prizeDraw('Lucky wheel', () => prizes)

interface WheelWin {
  id: number
  user: number
  prize: number
  day: number
  delivery?: Delivery
}
/**
 * The seeded wins lie on earlier days, so nobody starts with a try used up. User 8, at index 4,
 * gets win 5 with prize 8, five days ago.
 */
export const wheelWins = table<WheelWin>('wheel wins', () => {
  const delivery = { receive_name: '周小满', receive_phone: '13800000001', receive_address: '大理市下关街道苍山路88号' }
  return [
    ...[2, 3, 4, 5, 8].map((user, index) => ({ id: index + 1, user, prize: user, day: today() - 9 + index })),
    { id: 6, user: 1, prize: 3, day: today() - 3, delivery },
    { id: 7, user: 1, prize: 6, day: today() - 1 },
  ]
})

const extraTries = table<{ id: number; user: number; day: number; count: number }>('extra wheel tries')
export const giveTries = (user: Person, count: number) => extraTries.add({ user: user.id, day: today(), count })

function triesLeft(user: Person) {
  const isTodays = (row: { user: number; day: number }) => row.user === user.id && row.day === today()
  // With 2 extra tries and 4 wins today the result is 3 + 2 - 4 = 1. Rows of other days drop out,
  // so unused tries expire when the day changes.
  const given = extraTries.filter(isTodays).reduce((sum, { count }) => sum + count, dailyTries)
  return given - wheelWins.filter(isTodays).length
}

function prizeFields(id: number, origin: string) {
  const { title, emoji } = wheelDraw.get(id)
  return { prize_name: title, prize_image: picture(`pic/${emoji}.png?bare`, origin) }
}

const rules = `1、每人每天有<b>${dailyTries}次</b>抽奖机会，当天有效。
2、中奖后请填写收货信息，奖品将在7个工作日内寄出。
3、奖品不可折现，不可转让。`

export const luckyWheelActions = {
  'lottery/info': (_, { user, origin }) => ({
    lottery: { id: activityId, intro: rules },
    gift_list: wheelDraw.shown().map(({ id }) => ({ id, ...prizeFields(id, origin) })),
    remain_count: triesLeft(user),
    win_list: wheelWins
      .filter(win => win.user === user.id)
      .toReversed()
      .map(({ id, prize, delivery }) => ({
        id,
        ...prizeFields(prize, origin),
        prize_price: yuan(wheelDraw.get(prize).cents),
        ...(delivery ?? { receive_name: '', receive_phone: '', receive_address: '' }),
      })),
    barrage_list: wheelWins.all
      .slice(-20)
      .map(win => `恭喜 ${Array.from(people.get(win.user)!.nickname)[0]}** 抽中了${wheelDraw.get(win.prize).title}`),
  }),
  'lottery/click': ({ lottery_id }, { user }) => {
    if (Number(lottery_id) !== activityId) refuse('活动已结束')
    if (triesLeft(user) < 1) refuse('抽奖次数已用完')
    const win = wheelWins.add({ user: user.id, prize: wheelDraw.pick().id, day: today() })
    // Later spins on the same day earn nothing more, as completeTask returns early for a finished
    // task.
    completeTask(user, 'wheel')
    return { gift_id: win.prize, log_id: win.id }
  },
  'lottery/receive': ({ log_id, receive_name, receive_phone, receive_address }, { user }) => {
    // The win has to be the caller's own. Its id comes in as text, hence the comparison of
    // strings.
    const win = wheelWins.find(row => row.user === user.id && String(row.id) === log_id) ?? refuse('中奖记录不存在')
    if (!receive_name || !receive_address) refuse('请填写完整的收货信息')
    if (!isMobile(receive_phone)) refuse('手机号码格式错误')
    win.delivery = { receive_name, receive_phone, receive_address }
    return null
  },
} satisfies Partial<Handlers>
