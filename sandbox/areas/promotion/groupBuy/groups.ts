import type { Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { goodsNamed } from '../../mall/goods'

/** Goods that are set up for group buying. Amounts in cents. */
export interface GroupOffer {
  id: number
  goods: number
  /** How many members a group needs. */
  size: number
  price: number
  /** The red packet of a member who doesn't get the goods. */
  award: number
}
export const groupOffers = table<GroupOffer>('group offers', () => [
  { id: 1, goods: goodsNamed('云雾绿茶').id, size: 5, price: 9900, award: 300 },
  { id: 2, goods: goodsNamed('土鸡蛋').id, size: 3, price: 3690, award: 120 },
  { id: 3, goods: goodsNamed('抱枕小熊').id, size: 10, price: 7900, award: 250 },
])

/** One run of an offer. */
export interface BuyingGroup {
  id: number
  offer: number
  organiser: number
  members: { user: number; joinedAt: number }[]
  /** In milliseconds. */
  endsAt: number
}

const hours = (count: number) => count * 3_600_000
const group = (id: number, offer: number, organiser: number, users: number[], hoursLeft: number): BuyingGroup => ({
  id,
  offer,
  organiser,
  members: users.map((user, i) => ({ user, joinedAt: Date.now() - hours(12 - i) })),
  endsAt: Date.now() + hours(hoursLeft),
})
/** An open group, one that the first shopper has joined, and one whose time is over. */
export const buyingGroups = table<BuyingGroup>('buying groups', () => [
  group(1, 1, 4, [3, 5, 8], 30),
  group(2, 2, 3, [1, 5], 100),
  group(3, 3, 8, [3, 4], -2),
])

export const groupBuyActions = {
  'goods_pin/pinShow': ({ pin_init_id }, { visitor }) => {
    const { offer, members, endsAt } = buyingGroups.get(pin_init_id) ?? refuse('该拼团不存在')
    const { price, size, award } = groupOffers.get(offer)!
    return {
      pin_price: yuan(price),
      need_person: size,
      redbag_award: yuan(award),
      exprie_ts: Math.floor(endsAt / 1000),
      is_join: members.some(({ user }) => user === visitor?.id),
    }
  },
} satisfies Partial<Handlers>
