import { toCents, yuan } from '@/common/money'
import type { Preview } from '../api'

/** The total shown before the order is submitted. */
export function totalOf({ cash_amount, freight_amount, coupon_use }: Preview) {
  const { can_use_coupon, have_use_count, coupon_amount } = coupon_use
  const off = can_use_coupon === 1 && have_use_count > 0 ? toCents(coupon_amount) : 0
  return yuan(toCents(cash_amount) + toCents(freight_amount) - off)
}

/** How many whole points the buyer lacks. */
export const missingPoints = ({ integral_amount, user_money }: Preview) =>
  Math.max(0, Math.ceil(Number(integral_amount) - Number(user_money.integral)))

/** The quantity taken from the buyer's warehouse. */
export const piecesOf = ({ shop_list }: Preview) => shop_list[0]?.goods_list[0]?.buy_count ?? 0
