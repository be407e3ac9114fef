import { yuan } from '../../../core/money'
import { sum } from '../../../core/rows'
import { cheapest, type Goods } from '../../mall/goods'
import { orders } from '../../order/orders'
import { userFollows, visits } from '../audience'
import { donations } from '../money/gifts'
import { livePackets } from '../money/packets'
import { anchorOf, type Live } from '../rooms'

/* What happened in a live. The settlement and the statistics are both computed from this. */

export const total = (amounts: number[]) => yuan(sum(amounts, cents => cents))

export const durationOf = ({ startedAt, endedAt = Date.now() }: Live) =>
  new Date(endedAt - startedAt).toISOString().slice(11, 19)

export const visitsOf = (live: Live) => visits.filter(({ historyId }) => historyId === live.id)
export const donationsOf = (live: Live) => donations.filter(({ historyId }) => historyId === live.id)
export const packetsOf = (live: Live) => livePackets.filter(({ historyId }) => historyId === live.id)

export function newFansOf(live: Live) {
  const { startedAt, endedAt = Infinity } = live
  return userFollows.rows.filter(({ otherId, at }) => otherId === anchorOf(live).id && at >= startedAt && at <= endedAt)
}

/** The anchor's reward for one unit, in cents: a tenth of the lowest price, and nothing below 20 yuan. */
export const awardOf = (one: Goods) => (cheapest(one).price < 2000 ? 0 : Math.floor(cheapest(one).price / 10))

/** The lines of the live's orders, unless they were closed. */
export const salesOf = (live: Live) =>
  orders
    .filter(({ historyId, status }) => historyId === live.id && status !== 5)
    .flatMap(order =>
      order.lines.map(line => ({
        order,
        line,
        award: awardOf(line.goods) * line.count,
        isReceived: order.status >= 3,
      })),
    )
