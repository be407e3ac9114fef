import type { Coupon } from '@/common/money/api'
import { pageOf, type Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import type { Person } from '../../core/people'
import { dateInDays, parseTime } from '../../core/time'

interface UserCoupon {
  id: number
  user: number
  name: string
  /** 0: a fixed amount off; 1: `value` is the percentage still paid; 2: free of charge. */
  type: 0 | 1 | 2
  value: number
  /** The minimum order amount, in yuan. */
  from: number
  until: string
  used: boolean
  give: boolean
  useType: number
}
const userCoupon = (
  id: number,
  user: number,
  name: string,
  type: UserCoupon['type'],
  value: number,
  from: number,
  days: number,
  more: Partial<UserCoupon> = {},
): UserCoupon => ({
  id,
  user,
  name,
  type,
  value,
  from,
  until: `${dateInDays(days)} 23:59:59`,
  used: false,
  give: false,
  useType: 1,
  ...more,
})

export const coupons = table<UserCoupon>('coupons', () => [
  userCoupon(1, 1, '满199减30', 0, 30, 199, 30),
  userCoupon(2, 1, '新人立减5元', 0, 5, 0, 7, { give: true }),
  userCoupon(3, 1, '会员85折', 1, 85, 99, 15),
  userCoupon(4, 1, '国庆满减', 0, 20, 100, -60),
  userCoupon(5, 1, '春茶节现金券', 0, 10, 50, 20, { used: true }),
  userCoupon(6, 2, '满99减10', 0, 10, 99, 12),
  userCoupon(7, 4, '生日免单券', 2, 0, 0, 9),
  ...['早茶', '鲜果', '晚风', '周末', '粮油', '手作', '出游', '家居', '老友'].map((name, i) =>
    userCoupon(8 + i, 1, `${name}立减券`, 0, 1 + (i % 4), 20 + i, 5 + i * 3),
  ),
  userCoupon(17, 1, '研学营报名立减50元', 0, 50, 0, 45, { useType: 4, give: true }),
  userCoupon(18, 1, '社群活动8折券', 1, 80, 0, 25, { useType: 4 }),
  userCoupon(19, 1, '茶山一日游免单券', 2, 0, 0, 60, { useType: 4, give: true }),
  userCoupon(20, 1, '周年庆9折券', 1, 90, 0, 10, { used: true }),
  userCoupon(21, 1, '试吃免单券', 2, 0, 0, -12, { give: true }),
  userCoupon(22, 2401, '社群活动8折券', 1, 80, 0, 25, { useType: 4 }),
])

const expired = ({ until }: UserCoupon) => parseTime(until) < Date.now()
export const isUnused = (one: UserCoupon) => !one.used && !expired(one)

/** A coupon's discount on an amount, in cents. */
export const discountOf = ({ type, value }: UserCoupon, cash: number) =>
  Math.min(cash, [value * 100, Math.round((cash * (100 - value)) / 100), cash][type]!)
/** The coupons usable for an amount, largest discount first. For a gift none is used up. */
export const couponsFor = (user: Person, cash: number) =>
  coupons
    .filter(one => one.user === user.id && isUnused(one) && one.useType !== 4 && one.from * 100 <= cash)
    .filter(one => discountOf(one, cash) > 0)
    .toSorted((a, b) => discountOf(b, cash) - discountOf(a, cash))
export function useCoupon(id: number, used: boolean) {
  const found = coupons.get(id)
  if (found) found.used = used
}

export function giveCoupon(user: Person, name: string, value: number, from: number, days: number) {
  const { id: _, ...coupon } = userCoupon(0, user.id, name, 0, value, from, days)
  coupons.add(coupon)
}

const row = ({ id, until, name, type, value, from, give, useType }: UserCoupon): Coupon => ({
  id,
  end_at: until,
  coupon_info: { name, type, type_value: value, doorsill_value: from, is_donate: give ? 1 : 0, use_type: useType },
})
const states: Record<string, (one: UserCoupon) => boolean> = {
  0: isUnused,
  1: one => one.used,
  2: one => !one.used && expired(one),
}

export const couponActions = (fitting: (key: string) => UserCoupon[]) =>
  ({
    'coupon/index': ({ status, order_key, use_type, page }, { user }) => {
      const found = order_key
        ? fitting(order_key)
        : coupons.filter(
            one => one.user === user.id && states[status]!(one) && (!use_type || String(one.useType) === use_type),
          )
      return pageOf(found.map(row), page)
    },
  }) satisfies Partial<Handlers>
