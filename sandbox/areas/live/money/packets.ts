/*
 * Keeps the red packets of live rooms in one table, seeds it, and adds to it or looks packets up
 * for the request handlers and the panel. Paying for packets and expiring them is left to the
 * shared packet functions, which are given this table to work on.
 */
import { fundPacket, refundExpired, type RedPacket } from '../../../core/packets'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { hour, minute } from '../../../core/time'
import { earlierPackets } from '../earlier'
import { anchorOf, type Live } from '../rooms'

export interface LivePacket extends RedPacket {
  /**
   * The id of the live, not of its room, so packets from an earlier run of the same room stay
   * separate.
   */
  historyId: number
  isPk: boolean
}

/** An open packet, an empty one and an expired one. They were paid before the opening balances. */
export const livePackets = table<LivePacket>('live red packets', () => {
  // The first row has 1096 of its 6600 cents claimed in three of twenty shares. In the second, 187
  // + 313 use up all 500 cents and both shares. The third is 30 hours old, past the 24-hour limit.
  const rows: [historyId: number, cents: number, count: number, hoursAgo: number, shares: Record<number, number>][] = [
    [1, 6600, 20, 0.2, { 1711: 412, 1712: 96, 1714: 588 }],
    [2, 500, 2, 0.5, { 1713: 187, 1715: 313 }],
    [3, 2000, 10, 30, { 1712: 240 }],
  ]
  const running = rows.map(([historyId, total, count, hoursAgo, shares]): LivePacket => {
    // Counted back from now, so the three states hold whenever the table is seeded; 0.2 hours is
    // twelve minutes ago.
    const sentAt = Date.now() - hoursAgo * hour
    return {
      id: historyId,
      historyId,
      isPk: false,
      senderId: 1700 + historyId,
      total,
      count,
      currency: 'balance',
      sentAt,
      claims: Object.entries(shares).map(([id, amount]) => ({ userId: Number(id), amount, at: sentAt + minute })),
      isExpired: hoursAgo >= 24,
    }
  })
  return [...earlierPackets(), ...running]
})

/**
 * The packet is funded before it is added, so a failure in `fundPacket` leaves no row.
 */
export const sendLivePacket = (live: Live, total: number, count: number, isPk = false) =>
  livePackets.add(
    fundPacket(livePackets, anchorOf(live), { historyId: live.id, isPk, total, count, currency: 'balance' }),
  )

export function requirePacket(id: string) {
  // Runs over the whole table before the lookup, so the caller never reads a packet as it stood
  // before its expiry was handled.
  refundExpired(livePackets)
  return livePackets.get(id) ?? refuse('红包不存在')
}
