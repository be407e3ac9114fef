import type { PaymentFields, Quote } from '@/areas/activity/signUp/api'
import { toCents } from '../../../core/fields'
import type { Context, Texts } from '../../../core/handlers'
import { changeBalance, openBill, whenPaid, yuan } from '../../../core/money'
import { checkPayPassword, people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { memory, table } from '../../../core/tables'
import { accountOf, sendSystemNotice } from '../../../services/chat'
import { coupons, discountOf, isUnused } from '../../order/coupons'
import { checkOrder, fulfilOrder, offerOf, placesOf, type Order } from './orders'

/** A priced order. Its id is the `pay_uk`. */
interface PricedOrder {
  id: string
  user: number
  order: Order
  amount: number
  coupon?: number
  /** The chat account that gets the confirmation. */
  account: string
  isPaid: boolean
}
const pricedOrders = table<PricedOrder>('priced sign-ups')

/** How many ms after a payment its confirmation is sent; undefined: never. */
export const confirmation = memory<{ delay: number | undefined }>('sign-up confirmation', () => ({ delay: 1000 }))

function usableCoupon(user: Person, id: string | number, total: number) {
  const coupon = coupons.get(id)
  if (coupon?.user !== user.id || coupon.useType !== 4 || !isUnused(coupon)) return refuse('优惠券不可用')
  return coupon.from * 100 <= total ? coupon : refuse('未达到优惠券的使用金额')
}

const totalOf = (order: Order) => offerOf(order).fee * placesOf(order)

export function priceOrder({ user, test }: Context, order: Order, couponId?: string): Quote {
  checkOrder(user, order)
  const { payTypes } = offerOf(order)
  const total = totalOf(order)
  // A free sign-up doesn't use up a coupon.
  const coupon = couponId && total ? usableCoupon(user, couponId, total) : undefined
  const amount = total - (coupon ? discountOf(coupon, total) : 0)
  const id = crypto.randomUUID()
  pricedOrders.add({
    id,
    user: user.id,
    order,
    amount,
    coupon: coupon?.id,
    account: accountOf(user, test),
    isPaid: false,
  })
  return { pay_uk: id, pay_amount: yuan(amount), can_pay_type: payTypes }
}

function checkPayable(user: Person, { isPaid, order, coupon }: PricedOrder) {
  if (isPaid) refuse('该订单已支付')
  checkOrder(user, order)
  if (coupon) usableCoupon(user, coupon, totalOf(order))
}

function settle(user: Person, priced: PricedOrder, type: string) {
  const { order, amount, coupon, account } = priced
  priced.isPaid = true
  if (coupon) coupons.get(coupon)!.used = true
  fulfilOrder(user, order, { type, amount })
  const source = order.kind === 'camp' ? 'activity_tc.sign.pay_ok' : 'activity.sign.pay_ok'
  const { delay } = confirmation()
  if (delay !== undefined) setTimeout(() => sendSystemNotice(account, { source }), delay)
}

export const payOrder =
  (kind: Order['kind']) =>
  ({ pay_uk, pay_amount, pay_type, pay_password }: Texts<PaymentFields>, { user }: Context) => {
    const priced =
      pricedOrders.find(row => row.id === pay_uk && row.user === user.id && row.order.kind === kind) ??
      refuse('订单已失效，请重新提交')
    const { amount, order } = priced
    const { name, payTypes } = offerOf(order)
    checkPayable(user, priced)
    if (toCents(pay_amount) !== amount) refuse('支付金额有误')
    if (!(amount ? payTypes : ['zero']).includes(pay_type)) refuse('不支持该支付方式')

    if (pay_type === 'wechat' || pay_type === 'alipay') return openBill(user, amount, 'signUp', priced.id, pay_type)
    if (pay_type === 'balance' || pay_type === 'promotion') {
      checkPayPassword(user, pay_password)
      changeBalance(user, pay_type, -amount, `活动报名：${name}`)
    }
    settle(user, priced, pay_type)
    return null
  }

whenPaid.signUp = (id, { by }) => {
  const priced = pricedOrders.get(id)!
  const user = people.get(priced.user)!
  checkPayable(user, priced)
  settle(user, priced, by)
}
