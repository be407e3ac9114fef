/*
 * Lists the coupons a shop offers and lets a user claim each of them once. `offers` holds what can
 * be claimed and `taken` who has claimed it. A claim first adds a row to `taken` and then hands
 * the coupon over through giveCoupon, so the next listing marks it as received.
 */
import type { GoodsCoupon } from '@/areas/mall/goods/api'
import type { Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import { dateInDays } from '../../core/time'
import { giveCoupon } from '../order/coupons'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { goods } from './goods'
import type { Shop } from './shops'

/** Coupons that anybody can claim from a shop. Amounts are in yuan. */
const offers = table<{ id: number; shop: number; amount: number; from: number; days: number }>('offers', () =>
  [
    [1, 5, 59, 10],
    [1, 12, 129, 20],
    [2, 10, 99, 15],
    [2, 30, 199, 30],
    [2, 80, 499, 30],
    [4, 20, 299, 7],
    [6, 15, 158, 12],
  ].map(([shop, amount, from, days], i) => ({ id: i + 1, shop: shop!, amount: amount!, from: from!, days: days! })),
)
const taken = table<{ id: number; user: number; offer: number }>('taken offers')
/**
 * Without a user the comparison is with undefined, which no row's user id equals, so nothing
 * counts as taken.
 */
const hasTaken = (user: Person | undefined, offer: number) =>
  taken.find(row => row.user === user?.id && row.offer === offer)

/**
 * An amount of 5 from 59 yuan gives "满59减5".
 */
const nameOf = ({ amount, from }: { amount: number; from: number }) => `满${from}减${amount}`

export const offersFor = (shop: Shop, user: Person | undefined): GoodsCoupon[] =>
  offers
    .filter(offer => offer.shop === shop.id)
    .map(offer => ({
      id: offer.id,
      amount: String(offer.amount),
      coupon_name: nameOf(offer),
      end_str: `有效期至 ${dateInDays(offer.days)}`,
      is_receive: hasTaken(user, offer.id) ? 1 : 0,
    }))

export const goodsOffers = {
  'goods/coupon': ({ coupon_id, goods_id }, { user }) => {
    const offer = offers.get(coupon_id)
    // A coupon can be claimed only through goods of the shop that offers it. Unknown goods yield
    // undefined here, which equals no shop id, so they are refused too.
    if (!offer || goods.get(goods_id)?.shop !== offer.shop) return refuse('优惠券不存在')
    // This has to come before the row is added: afterwards even a first claim would look like a
    // repeated one.
    if (hasTaken(user, offer.id)) refuse('您已领取过该优惠券')
    taken.add({ user: user.id, offer: offer.id })
    giveCoupon(user, nameOf(offer), offer.amount, offer.from, offer.days)
    return null
  },
} satisfies Partial<Handlers>
