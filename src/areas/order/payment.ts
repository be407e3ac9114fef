import { useFreshMoney, type Balances } from '@/areas/wallet/moneyInfo'
import { isAmount, toCents } from '@/common/money'
import { usePayment, type Outcome } from '@/common/money/payment'
import { mayBePaid } from '@/common/money/unsettled'
import { useSubmit } from '@/common/data/submit'
import { request, type Id } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'

/** What is paid: a whole purchase ("order") or one order of it ("order_info"). */
export interface PaymentTarget {
  table: string
  id: Id
  /** The orders of a whole purchase. */
  orders?: Id[]
  /** The amount that the user saw, in yuan. */
  amount: Id
  /** The points that a points order costs in addition. */
  points?: Id
  /** What the host has stated with the order. The payment sheet then waits for no fresher ones. */
  balances?: Balances
}

/** What differs between the pages that pay an order. */
export interface OrderPaymentOptions {
  topUp?: (shortfall: string) => unknown
  /** The password's name in the "not set" prompt of a zero-amount payment. */
  password?: '提现密码'
  /** The keypad shows the points, whichever method pays the rest. */
  showsPoints?: boolean
}

/** How payments name an order, wherever it is paid. */
export const orderName = (table: string, id: Id) => `${table === 'service_order' ? 'service' : 'goods'} ${id}`

/** Asks first where the money may be on its way: it would reach the host for an order that is closed. */
export const confirmsCancel = async (table: string, id: Id) =>
  !mayBePaid(orderName(table, id)) ||
  modal({ content: '订单可能已经付款，稍后会自动更新，仍要取消订单吗？', cancel: '暂不取消', ok: '取消订单' })

/**
 * Pays an order. Render it with `<PaymentLayer :payment />`. `payOrder` resolves to the outcome, or to undefined if a
 * payment is already running or the allowed methods couldn't be loaded.
 */
export function useOrderPayment({ topUp, password, showsPoints }: OrderPaymentOptions = {}) {
  let target: PaymentTarget
  const freshMoney = useFreshMoney()

  let wasRefused = false
  const payment = usePayment({
    variant: 'types',
    wechatAs: 'wxpay',
    toastsRefusal: true,
    topUp,
    // The caller shows it, as after any other outcome.
    proof: { name: '订单状态' },
    keypad: type => ({
      ...(target.points && (type === 'zero' || showsPoints) && { label: '积分', amount: target.points }),
      ...(type === 'zero' && { password }),
    }),
    async send(pay_type, pay_password) {
      const sent = { pay_type, method: 'app', main_orderid: target.id, table: target.table, pay_password } as const
      const reply = await request('order/orderPay', sent)
      if (reply.code !== 200) wasRefused = true
      else if (pay_password) void freshMoney.read()
      return reply
    },
  })

  const { submit: payOrder } = useSubmit(async (next: PaymentTarget): Promise<Outcome | undefined> => {
    target = next
    const { table, id, amount: money } = target
    const orders = (target.orders ?? [id]).map(order => orderName(table, order))
    // An order without a readable amount is read again.
    wasRefused = !isAmount(money)
    if (!toCents(money)) return payment.pay({ money, orders })
    const { code, msg, data } = await request('order/canPayType', { table, order_id: id }, { isReturn: 1 })
    wasRefused = code !== 200
    if (wasRefused) return void toast(msg)
    // The sheet preselects a balance that covers the amount.
    const { balance, promotion } = (await freshMoney.current(target.balances)) ?? {}
    return payment.pay({ money, balance, promotion, payTypes: data.can_pay_type, orders })
  })
  return {
    payment,
    payOrder,
    /** The last payment ended early, perhaps because the order is paid or closed already. */
    wasRefused: () => wasRefused,
  }
}
