/*
 * Serves the welfare card: holdings, log, fans, rewards, transfers and purchases. Buying takes two
 * steps: `vip_card/recharge` checks the order and opens a bill, and the `whenPaid` hook books the
 * cards once it is paid. The `whenBound` hook ties a user to a sharer beforehand, which decides
 * who is rewarded for that purchase. Holdings are the sum of movement rows, so cards change hands
 * by adding rows.
 */
import { isCount } from '../../../core/fields'
import { pageOf, type Handlers } from '../../../core/handlers'
import { changeBalance, openBill, whenPaid, yuan } from '../../../core/money'
import { byAccount, checkPayPassword, people, picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { newestFirst, sum } from '../../../core/rows'
import { dateTime, nowInSeconds } from '../../../core/time'
import { whenBound } from '../../app/scan'
import { catalogued, cheapest } from '../../mall/goods'
import { participant } from '../crowd'
import { cardFans, cardMovements, cardPrice, cardRewards, cardsOf, rewardPerCard } from './cards'

/**
 * Entry i is shown with the i-th good of the `integral` catalogue, so that catalogue needs at
 * least as many goods as there are numbers here.
 */
const claims = [123456, 48210, 10000, 9999, 3862, 715]
const openIdPrefix = 'openid-'

const countFrom = (text: string) => (isCount(text) ? Number(text) : refuse('数量需为正整数'))
const move = (user: number, count: number, title: string) => cardMovements.add({ user, count, title, at: Date.now() })
/**
 * Without a visitor the id is undefined, which matches no row and gives an empty list.
 */
const rewardsOf = (user: number | undefined) => newestFirst(cardRewards.filter(row => row.user === user))
const fansOf = (user: number) => cardFans.filter(({ sharer }) => sharer === user)
/**
 * Drops fans who haven't bought and puts the purchase time in `at`. The result has the fields
 * `linkedUsers` reads, so one handler builder serves both lists.
 */
const customersOf = (user: number) => fansOf(user).flatMap(({ id, boughtAt }) => (boughtAt ? { id, at: boughtAt } : []))

/**
 * Makes a handler from a way to find a user's links. `bind_at` carries whatever time the links
 * bring: the binding for fans, the first purchase for customers.
 */
const linkedUsers =
  (linksOf: (user: number) => { id: number; at: number }[]): Handlers['vip_card/fansIndex'] =>
  ({ page }, { user, origin }) =>
    pageOf(
      newestFirst(linksOf(user.id)).map(({ id, at }) => ({ user: participant(id, origin), bind_at: dateTime(at) })),
      page,
    )

// A user's own share is ignored, so nobody becomes his own fan and earns rewards from his own
// purchases.
whenBound.vip_card = (sharer, { id }) => {
  if (id !== sharer && !cardFans.get(id)) cardFans.add({ id, sharer, at: Date.now() })
}

// `ref` is the card count that `vip_card/recharge` gave to the bill. A buyer whom nobody brought
// gets his cards, and the work ends there.
whenPaid.welfareCards = (ref, { user }) => {
  const count = Number(ref)
  move(user, count, '购买福利卡')
  const fan = cardFans.get(user)
  if (!fan) return
  // Keeps the first purchase's time, so buying again doesn't move the fan up in the sharer's list.
  fan.boughtAt ??= Date.now()
  // In cents: a fan who buys 3 cards earns the sharer 3 * 100 = 300.
  const amount = count * rewardPerCard
  // The row feeds the reward list and the total in `vip_card/stat`, while the balance is changed
  // separately. Both must get the same amount.
  cardRewards.add({ user: fan.sharer, fan: user, kind: 'money', amount, at: Date.now() })
  changeBalance(people.get(fan.sharer)!, 'balance', amount, '福利卡分享奖励')
}

export const cardActions = {
  'vip_card/home': (_, { visitor }) => ({
    vip_card_info: { name: '9.9福利卡', price: yuan(cardPrice) },
    vip_card_count: cardsOf(visitor?.id),
    is_buy_vip_card: cardMovements.find(({ user }) => user === visitor?.id) ? 1 : 0,
  }),
  'miniwechat/getFreeGoodsList': (_, { origin }) => ({
    data: claims.map((f_num, i) => {
      const free = catalogued('integral')[i]!
      return {
        thumb: picture(free.pictures[0]!, origin),
        g_name: free.title,
        g_price: yuan(cheapest(free).fullPrice),
        f_num,
      }
    }),
  }),
  'vip_card/awardIndex': ({ page }, { visitor }) =>
    pageOf(
      rewardsOf(visitor?.id).map(({ fan, kind, amount, at }) => {
        const { nickname } = people.get(fan)!
        const created_at = dateTime(at)
        // `amount` has two units. Money is cents and goes through `yuan`, beans are shown as they
        // are.
        return kind === 'money'
          ? {
              title: `${nickname}购买福利卡`,
              created_at,
              value: `+${yuan(amount)}`,
              money_field: 'money_balance',
              award_tag: '直客',
            }
          : { title: `${nickname}成为粉丝`, created_at, value: `+${amount}`, money_field: 'cheng_dou', award_tag: '' }
      }),
      page,
    ),
  'vip_card/stat': (_, { user }) => ({
    award_amount: yuan(sum(rewardsOf(user.id), ({ kind, amount }) => (kind === 'money' ? amount : 0))),
    fans_count: fansOf(user.id).length,
    share_count: customersOf(user.id).length,
  }),
  'vip_card/log': ({ page }, { user }) =>
    pageOf(
      newestFirst(cardMovements.filter(row => row.user === user.id).toReversed()).map(({ title, count, at }) => ({
        title,
        created_at: dateTime(at),
        value: count > 0 ? `+${count}` : String(count),
      })),
      page,
    ),
  'vip_card/fansIndex': linkedUsers(fansOf),
  'vip_card/shareIndex': linkedUsers(customersOf),
  'chat_user/searchaddfriends': ({ mobile }, { user, origin }) => {
    const { id } = byAccount(mobile.trim()) ?? refuse('用户不存在')
    return id === user.id ? refuse('不能转赠给自己') : { id, ...participant(id, origin) }
  },
  'vip_card/transfer': ({ receive_id, count: typed, pay_password }, { user }) => {
    const receiver = people.get(receive_id) ?? refuse('受赠人不存在')
    if (receiver.id === user.id) refuse('不能转赠给自己')
    const count = countFrom(typed)
    checkPayPassword(user, pay_password)
    if (count > cardsOf(user.id)) refuse('福利卡不足')
    // Both rows come after the last refusal, so a refused transfer leaves no trace. Giving 3 cards
    // writes -3 and +3, which keeps the total number of cards the same.
    move(user.id, -count, `转赠给${receiver.nickname}`)
    move(receiver.id, count, `收到${user.nickname}的转赠`)
    return null
  },
  'user/miniProgram': ({ code }) => ({ openid: openIdPrefix + (code || refuse('code无效')) }),
  'vip_card/recharge': ({ count: typed, pay_amount, openid }, { user }) => {
    const count = countFrom(typed)
    // The prefix is put on by `user/miniProgram`, so the app has to call that first.
    if (!openid?.startsWith(openIdPrefix)) refuse('openid无效')
    // Compared as text: for 3 cards the app must send 2970 cents exactly as `yuan` writes them. An
    // equal amount written differently is refused.
    if (pay_amount !== yuan(count * cardPrice)) refuse('支付金额有误，请重新下单')
    // No cards are booked here. The count goes along as the bill's reference and comes back to
    // `whenPaid.welfareCards`.
    return JSON.stringify({
      timeStamp: String(nowInSeconds()),
      nonceStr: crypto.randomUUID(),
      package: openBill(user, count * cardPrice, 'welfareCards', count),
      signType: 'MD5',
      paySign: 'sandbox',
    })
  },
} satisfies Partial<Handlers>
