import { setTimeout } from 'node:timers'
import { changeBalance } from './money'
import { people, type Person } from './people'
import { refuse } from './refuse'
import { sumOfAmounts } from './rows'
import { day, minute } from './time'

/* Red packets, in chats and in live rooms. Each area keeps its own table of them. */

export interface RedPacket {
  id: number
  senderId: number
  /** In cents, as the claims' amounts. */
  total: number
  count: number
  currency: 'balance' | 'promotion'
  sentAt: number
  claims: { userId: number; amount: number; at: number }[]
  /** Set when the unclaimed rest has gone back to the sender. */
  isExpired: boolean
}

export const isEmpty = ({ claims, count }: RedPacket) => claims.length >= count
export const claimedCents = ({ claims }: RedPacket) => sumOfAmounts(claims)
export const claimOf = ({ claims }: RedPacket, user: Person) => claims.find(({ userId }) => userId === user.id)
export const statusOf = (packet: RedPacket) => (packet.isExpired ? 2 : isEmpty(packet) ? 1 : 0)

/** Pays back what nobody has claimed within 24 hours. */
export function refundExpired(packets: { all: RedPacket[] }) {
  for (const packet of packets.all) {
    if (packet.isExpired || isEmpty(packet) || Date.now() < packet.sentAt + day) continue
    packet.isExpired = true
    changeBalance(people.get(packet.senderId)!, packet.currency, packet.total - claimedCents(packet), '红包退款')
  }
}

/** Takes the money for a packet and returns the row to add to `packets`. */
export function fundPacket<Order extends Pick<RedPacket, 'total' | 'count' | 'currency'>>(
  packets: { all: RedPacket[] },
  sender: Person,
  order: Order,
) {
  if (order.total < order.count) refuse('单个红包金额不可低于0.01元')
  changeBalance(sender, order.currency, -order.total, '发红包')
  // The money also comes back if nobody ever looks at the packet again.
  setTimeout(() => refundExpired(packets), day + minute).unref()
  return { ...order, senderId: sender.id, sentAt: Date.now(), claims: [], isExpired: false }
}

/** From one cent to twice the average of what is left; the last share is the rest. */
function drawShare(packet: RedPacket) {
  const cents = packet.total - claimedCents(packet)
  const shares = packet.count - packet.claims.length
  if (shares === 1) return cents
  return 1 + Math.floor(Math.random() * (2 * Math.floor(cents / shares) - 1))
}

/** Why the user gets no share; undefined if there is one. */
export function claimRefusal(packet: RedPacket, user: Person) {
  if (claimOf(packet, user)) return '你已领取过该红包'
  if (packet.isExpired) return '红包已过期'
  return isEmpty(packet) ? '手慢了，红包派完了' : undefined
}

export function claimPacket(packet: RedPacket, user: Person) {
  const refusal = claimRefusal(packet, user)
  if (refusal) refuse(refusal)
  const amount = drawShare(packet)
  packet.claims.push({ userId: user.id, amount, at: Date.now() })
  changeBalance(user, packet.currency, amount, '领红包')
}
