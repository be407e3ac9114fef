import { table } from '../../../core/tables'
import { hour } from '../../../core/time'
import { goodsNamed } from '../../mall/goods'
import type { OrderRecord } from '../../order/orders'
import { crowdMember } from '../crowd'

/** Goods that are set up for group buying. Amounts in cents. */
export interface GroupOffer {
  id: number
  goods: number
  /** How many members a group needs. */
  size: number
  price: number
  /** The red packet of a member who doesn't get the goods. */
  award: number
  organiserAward: number
}
export const groupOffers = table<GroupOffer>('group offers', () => [
  { id: 1, goods: goodsNamed('云雾绿茶').id, size: 5, price: 9900, award: 300, organiserAward: 500 },
  { id: 2, goods: goodsNamed('土鸡蛋').id, size: 3, price: 3690, award: 120, organiserAward: 200 },
  { id: 3, goods: goodsNamed('抱枕小熊').id, size: 10, price: 7900, award: 250, organiserAward: 800 },
  { id: 4, goods: goodsNamed('黄柠檬').id, size: 20, price: 0, award: 10, organiserAward: 100 },
])

export interface Member extends Partial<Pick<OrderRecord, 'to' | 'message' | 'paidBy'>> {
  user: number
  joinedAt: number
}

/** One run of an offer. */
export interface BuyingGroup {
  id: number
  offer: number
  organiser: number
  members: Member[]
  /** In milliseconds. A full group ends at once. */
  endsAt: number
  /** Everybody has been paid. With a `winner` the group was full, without one it failed. */
  isSettled?: boolean
  winner?: number
}

export const offerOf = ({ offer }: BuyingGroup) => groupOffers.get(offer)!
export const missingIn = (group: BuyingGroup) => offerOf(group).size - group.members.length
export const isMemberOf = ({ members }: BuyingGroup, id: number | undefined) => members.some(({ user }) => user === id)

const group = (id: number, offer: number, organiser: number, users: number[], hoursLeft: number, winner?: number) => ({
  id,
  offer,
  organiser,
  members: users.map((user, i) => ({
    user,
    joinedAt: Date.now() + Math.min(0, hoursLeft) * hour - (12 - i * 0.83) * hour,
  })),
  endsAt: Date.now() + hoursLeft * hour,
  isSettled: hoursLeft < 0,
  winner,
})
const strangers = (count: number, from = 0) => Array.from({ length: count }, (_, i) => crowdMember(from + i))

/** Users 1 and 3 have groups in every state. */
export const buyingGroups = table<BuyingGroup>('buying groups', () => [
  group(1, 1, 4, [3, 5, 8], 30),
  group(2, 2, 3, [1, 5], 100),
  group(3, 3, 8, [3, 4], -2),
  group(4, 4, crowdMember(0), [...strangers(12), 3], 9),
  group(5, 1, 3, [3, 1, ...strangers(3)], -27.3, 1),
  group(6, 2, crowdMember(4), [3, ...strangers(2, 4)], -51.6, 3),
  group(7, 3, 3, [3, 1, ...strangers(5, 6)], -76.1),
  group(8, 3, crowdMember(2), [1, 3, ...strangers(8, 2)], -122.4, crowdMember(7)),
  group(9, 2, 3, [3, ...strangers(2, 9)], -171.9, crowdMember(10)),
])
