import type { QuantityTag } from '@/areas/mall/goods/api'
import { table } from '../../../core/tables'
import { hour } from '../../../core/time'
import { goodsNamed } from '../../mall/goods'
import { crowd, crowdMember } from '../crowd'

const tag = (title: string, value: number, disable: 0 | 1 = 0): QuantityTag => ({ title, value, disable })

/** In cents: from this much a packet can be withdrawn, and at most that much at a time. */
export const threshold = 1000
export const withdrawalLimit = 5000

/** Mall goods that take part in the programme, by the id of the goods. Amounts in cents. */
export interface RedPacketGoods {
  id: number
  price: number
  firstPacket: number
  /** What each piece that a friend orders adds. One piece takes a first packet over the threshold. */
  reward: number
  /** Who sells them in his lives, and what a piece earns him. */
  anchor: number
  anchorReward: number
  tags?: QuantityTag[]
}
export const redPacketGoods = table<RedPacketGoods>('red-packet goods', () => [
  {
    id: goodsNamed('晴雨伞').id,
    price: 3500,
    firstPacket: 888,
    reward: 300,
    anchor: 3,
    anchorReward: 80,
    tags: [tag('1把尝鲜', 1, 1), tag('2把家用', 2), tag('5把送礼', 5)],
  },
  {
    id: goodsNamed('黄油曲奇').id,
    price: 3800,
    firstPacket: 666,
    reward: 400,
    anchor: 4,
    anchorReward: 100,
    tags: [tag('1盒', 1), tag('3盒', 3)],
  },
  { id: goodsNamed('沃柑').id, price: 2690, firstPacket: 520, reward: 500, anchor: 3, anchorReward: 50 },
])

/** Every row below belongs to one user's packet for some goods. */
export interface PacketRow {
  user: number
  goods: number
}

/** The first packets that have been taken. */
export const redPackets = table<PacketRow & { id: number; amount: number }>('red packets of goods', () =>
  [3, ...crowd.slice(0, 6)]
    .flatMap(user => redPacketGoods.all.map(({ id, firstPacket }) => ({ user, goods: id, amount: firstPacket })))
    .map((row, i) => ({ ...row, id: i + 1 })),
)

/** An order that a friend placed through the user's invitation. */
export interface FriendOrder extends PacketRow {
  friend: number
  count: number
  isPaid: boolean
  at: number
}
/** Those from before the sandbox's orders. User 3's umbrella has two pages of them. */
export const earlierFriendOrders = table<FriendOrder & { id: number }>('earlier friend orders', () => {
  const [umbrella, , oranges] = redPacketGoods.all.map(({ id }) => id) as [number, number, number]
  const series = (user: number, goods: number, length: number, isPaid = true) =>
    Array.from({ length }, () => ({ user, goods, isPaid }))
  return [
    ...series(3, umbrella, 3, false),
    ...series(3, umbrella, 18),
    ...series(3, oranges, 2, false),
    ...crowd.slice(0, 5).flatMap(user => series(user, umbrella, 2)),
  ].map((row, i) => ({
    ...row,
    id: i + 1,
    friend: crowdMember(5 + (i % 7)),
    count: i % 4 ? 1 : 2,
    at: Date.now() - (i + 1) * 5.37 * hour,
  }))
})

export const packetWithdrawals = table<PacketRow & { id: number; amount: number; at: number }>(
  'red-packet withdrawals',
  () =>
    [[3, 2388], ...crowd.slice(0, 5).map(user => [user, 1488]), [3, 3000]].map(([user, amount], i) => ({
      id: i + 1,
      user: user!,
      goods: redPacketGoods.all[0]!.id,
      amount: amount!,
      at: Date.now() - (0.2 + i * 2.71) * hour,
    })),
)
