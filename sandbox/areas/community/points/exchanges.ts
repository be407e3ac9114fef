/*
 * Lets members trade points for money or things and lists what they traded. The panel chooses
 * which tier set is on offer; `exchangeStore` takes the points and adds an unpaid row, and the
 * panel later stamps `paidAt` on it. The exchange list shows a row from the start, the award list
 * once it is paid.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { balanceOf, changeBalance, yuan } from '../../../core/money'
import type { Person } from '../../../core/people'
import { inPeriod } from '../../../core/period'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { memory, table } from '../../../core/tables'
import { dateTime } from '../../../core/time'
import { daysAgo, requireMember } from '../members'

/** A reward is money or a thing. */
interface Tier {
  points: number
  cents: number
  thing?: string
}
/**
 * Points must differ within a set, because `exchangeStore` finds a tier by its points alone.
 */
export const tierSets: Record<'money' | 'things' | 'none', Tier[]> = {
  money: [
    { points: 100, cents: 1000 },
    { points: 500, cents: 6000 },
    { points: 1000, cents: 13_000 },
    { points: 5000, cents: 70_000 },
  ],
  things: [
    { points: 200, cents: 0, thing: '社群定制帆布包' },
    { points: 800, cents: 0, thing: '云岭春茶一罐' },
    { points: 3000, cents: 0, thing: '研读班线下课名额' },
  ],
  none: [],
}
/**
 * Call it at the time of use: the panel's offer changes the object it returns.
 */
export const exchangeSettings = memory('community tiers', () => ({ offered: 'money' as keyof typeof tierSets }))

/**
 * Holds a copy of the tier's fields, so a past exchange keeps its reward when another set is
 * offered. No `paidAt` means that it still waits for payment.
 */
export interface Exchange extends Tier {
  id: number
  user: number
  at: number
  paidAt?: number
}
export const pastExchanges = (): Exchange[] => [
  { id: 1, user: 3, ...tierSets.money[1]!, at: daysAgo(70), paidAt: daysAgo(68) },
  { id: 2, user: 3, ...tierSets.money[0]!, at: daysAgo(2), paidAt: daysAgo(0) },
]
export const exchanges = table('community exchanges', pastExchanges)

export const rewardName = ({ thing, cents }: Tier) => thing ?? `${yuan(cents)}元`
export const exchangeTitle = (tier: Tier) => `兑换${rewardName(tier)}`
/**
 * Leaves out unpaid exchanges, which is why `awardIndex` may use `paidAt!`.
 */
export const rewardsOf = ({ id }: Person) => exchanges.filter(({ user, paidAt }) => user === id && paidAt)

export const exchangeActions = {
  'social_group/integralHome': (_, context) => {
    requireMember(context)
    const { offered } = exchangeSettings()
    // The points go out as text, and the same text comes back as `integral` when a member picks a
    // tier.
    const exchange_list = tierSets[offered].map(({ points, cents, thing }) => ({
      integral: String(points),
      val: thing ?? yuan(cents),
    }))
    return {
      sg_integral: String(balanceOf(context.user, 'sg_integral')),
      exchange_setting: { exchange_list, exchange_way: offered === 'things' ? 1 : 0 },
    }
  },
  'social_group/exchangeStore': ({ integral }, context) => {
    const member = requireMember(context)
    // Looks in the set on offer now. If the panel switches from money to things while a page is
    // open, a choice of "100" finds no tier and is refused.
    const tier = tierSets[exchangeSettings().offered].find(({ points }) => String(points) === integral)
    if (!tier) return refuse('该兑换档位已下架')
    // The points are taken before the row is added, so if `changeBalance` throws, no exchange is
    // left behind.
    changeBalance(context.user, 'sg_integral', -tier.points, exchangeTitle(tier))
    exchanges.add({ ...tier, user: member.id, at: Date.now() })
    return null
  },
  'social_group/exchangeIndex': ({ page }, context) => {
    const member = requireMember(context)
    const rows = exchanges
      .filter(({ user }) => user === member.id)
      .toReversed()
      .map(exchange => ({
        title: `【${exchange.paidAt ? '已发放' : '待发放'}】${exchangeTitle(exchange)}`,
        created_at: dateTime(exchange.at),
        value: -exchange.points,
      }))
    return pageOf(rows, page)
  },
  'social_group/awardIndex': ({ page, date }, context) => {
    requireMember(context)
    // Both the period and the order go by the day of payment, not the day of the exchange.
    const rewards = rewardsOf(context.user)
      .filter(({ paidAt }) => inPeriod(date, paidAt!))
      .toSorted((a, b) => b.paidAt! - a.paidAt!)
    const rows = rewards.map(({ points, cents, thing, paidAt }) => ({
      title: thing ?? `${points}积分兑换奖励`,
      created_at: dateTime(paidAt),
      value: thing ? '1份' : `+${yuan(cents)}`,
    }))
    // The sum covers all rewards of the period, not just this page. Things add nothing, as their
    // `cents` are 0.
    return { ...pageOf(rows, page), total_amount: yuan(sum(rewards, ({ cents }) => cents)) }
  },
} satisfies Partial<Handlers>
