import { sum } from '../../../core/rows'
import { table } from '../../../core/tables'
import { day, hour } from '../../../core/time'
import { crowd } from '../crowd'

/** In cents: one card's price, and what it earns the user whose share brought the buyer. */
export const cardPrice = 990
export const rewardPerCard = 100

const ago = (days: number) => Date.now() - days * (day + 1.13 * hour)

/** A user holds the sum of his movements. */
export const cardMovements = table<{ id: number; user: number; count: number; title: string; at: number }>(
  'welfare card movements',
  () => [
    { id: 1, user: 3, count: 10, title: '购买福利卡', at: ago(21) },
    { id: 2, user: 3, count: -2, title: '转赠给山有木兮', at: ago(9) },
    { id: 3, user: 1, count: 2, title: '收到周小满的转赠', at: ago(9) },
    { id: 4, user: 3, count: -1, title: '兑换免费好物', at: ago(2) },
  ],
)
export const cardsOf = (user: number | undefined) =>
  sum(
    cardMovements.filter(row => row.user === user),
    ({ count }) => count,
  )

/** Users who followed somebody's card, by their own id: the first share that reaches one keeps him. */
export const cardFans = table<{ id: number; sharer: number; at: number; boughtAt?: number }>('welfare card fans', () =>
  crowd.map((id, i) => ({ id, sharer: 3, at: ago(i + 2), boughtAt: i % 3 ? undefined : ago(i + 1) })),
)

export interface CardReward {
  id: number
  user: number
  fan: number
  /** Beans for a new fan, or cents for a fan's purchase. */
  kind: 'beans' | 'money'
  amount: number
  at: number
}
export const cardRewards = table<CardReward>('welfare card rewards', () =>
  cardFans.all
    .filter(({ id }) => crowd.includes(id))
    .map(({ id, sharer, at, boughtAt }, i) => ({
      id: i + 1,
      user: sharer,
      fan: id,
      ...(boughtAt
        ? { kind: 'money', amount: rewardPerCard * (i + 1), at: boughtAt }
        : { kind: 'beans', amount: 5, at }),
    })),
)
