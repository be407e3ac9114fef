/*
 * Works out what is in a red packet. Friends' orders are gathered from shared orders and a table
 * of earlier ones, narrowed to one user and goods, valued at a reward per piece and combined with
 * first packets and withdrawals.
 */
import { refuse } from '../../../core/refuse'
import { newestFirst, sumOfAmounts } from '../../../core/rows'
import { readShareCode } from '../../app/scan'
import { ordersWhere, pieceCount } from '../../order/orders'
import {
  earlierFriendOrders,
  packetWithdrawals,
  redPacketGoods,
  redPackets,
  threshold,
  withdrawalLimit,
  type FriendOrder,
  type PacketRow,
  type RedPacketGoods,
} from './packets'

/* No amount is stored: all follow from first packets, friends' orders and withdrawals. */

export const requirePacketGoods = (id: string | undefined) => redPacketGoods.get(id) ?? refuse('该商品未参加红包壕礼')

/** An order counts while it is neither closed nor refunded, and never for its own buyer. */
function friendOrders(): FriendOrder[] {
  // Just the pieces of the goods named in the share code count: an order with 2 of them and 3
  // others gives 2. With none of them, or with a code from another source, the order drops out.
  const placed = ordersWhere(order => order.shareCode && order.status !== 5 && order.refund !== 2).flatMap(order => {
    const { source, source_key, sharer } = readShareCode(order.shareCode!)
    const goods = Number(source_key)
    const count = pieceCount(order.lines.filter(line => line.goods.id === goods))
    if (source !== 'rhl_goods' || sharer === order.user || !count) return []
    return { user: sharer, goods, friend: order.user, count, isPaid: order.status > 0, at: order.madeAt }
  })
  return newestFirst([...placed, ...earlierFriendOrders.all])
}

/** One user's packet for some goods. Amounts in cents. */
export function packetOf(user: number | undefined, goods: RedPacketGoods) {
  // An undefined user equals that of no row, so the packet comes out empty.
  const isOwn = (row: PacketRow) => row.user === user && row.goods === goods.id
  const all = friendOrders()
    .filter(isOwn)
    .map(order => ({ ...order, amount: order.count * goods.reward }))
  const [paid, unpaid] = [all.filter(order => order.isPaid), all.filter(order => !order.isPaid)]
  const withdrawals = newestFirst(packetWithdrawals.filter(isOwn))
  // A friend's refund after a withdrawal can push the sum below zero: 500 + 800 - 1000 leaves 300,
  // but without the 800 it would be -500, which becomes 0.
  const collected = Math.max(0, sumOfAmounts(redPackets.filter(isOwn)) + sumOfAmounts(paid) - sumOfAmounts(withdrawals))
  // Exactly at the threshold, missing is 0 and the amount can already be withdrawn.
  return {
    paid,
    unpaid,
    withdrawals,
    collected,
    withdrawable: collected < threshold ? 0 : Math.min(collected, withdrawalLimit),
    missing: Math.max(0, threshold - collected),
  }
}

export const holdersOf = ({ id }: RedPacketGoods) =>
  redPackets.filter(({ goods }) => goods === id).map(({ user }) => user)
/**
 * Without a user the list is empty.
 */
export const takenBy = (user: number | undefined) =>
  redPacketGoods.filter(goods => user && holdersOf(goods).includes(user))
