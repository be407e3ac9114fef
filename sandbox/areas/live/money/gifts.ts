import type { Gift } from '@/areas/live/api'
import { changeBalance } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { minute } from '../../../core/time'
import { regulars } from '../audience'
import { earlierDonations } from '../earlier'
import { anchorOf, lives, type Live } from '../rooms'

/** name, emoji, price, whether several can be sent at once, wallet */
const catalogue: [string, string, number, 0 | 1, wallet?: 'score'][] = [
  ['玫瑰', 'rose', 1, 1],
  ['棒棒糖', 'lollipop', 2, 1],
  ['气球', 'balloon', 5, 1],
  ['么么哒', 'kiss-mark', 10, 0],
  ['下午茶', 'hot-beverage', 28, 0],
  ['皇冠', 'crown', 100, 1],
  ['小星星', 'star', 10, 1, 'score'],
  ['火箭', 'rocket', 999, 0],
]
export const giftViews = (origin: string): Gift[] =>
  catalogue.map(([name, emoji, price, can_quantity, wallet = 'cheng_coin'], at) => ({
    id: at + 1,
    name,
    image: picture(`pic/${emoji}.png?bare`, origin),
    price,
    wallet,
    can_quantity,
  }))

/** A gift, or without `giftId` a reward. `cents` is what the anchor earned. */
export interface Donation {
  id: number
  historyId: number
  userId: number
  giftId?: number
  count: number
  cents: number
  at: number
}
/** Those of the lives that always run were paid before the opening balances. */
export const donations = table<Donation>('live donations', () =>
  lives
    .filter(({ simulatedViewers }) => simulatedViewers)
    .flatMap(live =>
      regulars.slice((live.id - 1) % 3).map((userId, at) => {
        const count = 60 - at * 12
        return { historyId: live.id, userId, giftId: 1, count, cents: count * 100, at: live.startedAt + at * minute }
      }),
    )
    .map((donation, at): Donation => ({ ...donation, id: at + 1 }))
    .concat(earlierDonations()),
)

function credit(live: Live, donation: Pick<Donation, 'userId' | 'giftId' | 'count' | 'cents'>) {
  if (donation.cents)
    changeBalance(anchorOf(live), 'promotion', donation.cents, donation.giftId ? '直播礼物' : '直播打赏')
  donations.add({ ...donation, historyId: live.id, at: Date.now() })
}

/** A coin is worth a yuan to the anchor. A gift paid in points earns nothing. */
export function giveGift(live: Live, user: Person, gift: Gift, count: number) {
  if (count > 1 && !gift.can_quantity) refuse('该礼物每次只能送一个')
  const cents = gift.wallet === 'cheng_coin' ? gift.price * 100 * count : 0
  if (cents) changeBalance(user, 'coin', -cents, `送出${gift.name}`)
  else changeBalance(user, 'points', -gift.price * count, `送出${gift.name}`)
  credit(live, { userId: user.id, giftId: Number(gift.id), count, cents })
}

export function giveReward(live: Live, user: Person, cents: number) {
  changeBalance(user, 'balance', -cents, '打赏主播')
  credit(live, { userId: user.id, count: 1, cents })
}

/** The ids of the ten who have given most. */
export function topDonors(live: Live) {
  const sums = new Map<number, number>()
  for (const { userId, cents } of donations.filter(({ historyId }) => historyId === live.id))
    sums.set(userId, (sums.get(userId) ?? 0) + cents)
  return [...sums]
    .toSorted((a, b) => b[1] - a[1])
    .slice(0, 10)
    .map(([userId]) => userId)
}
