import { ref } from 'vue'
import { getMoneyInfo } from '@/common/app/comjs'
import { toCents } from '@/common/money'
import { usePayment, type Outcome } from '@/common/money/payment'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onShow } from '@/kit/pages'

type Id = string | number

/** What is paid: a whole purchase ("order") or one order of it ("order_info"). */
export interface PaymentTarget {
  table: string
  id: Id
  /** As the user saw it, in yuan. */
  amount: Id
  /** What a points order costs besides. */
  points?: Id
  /** What he owns, where the page knows it better than the money record. */
  balance?: string
  promotion?: string
}

/**
 * Pays an order: `<PaymentLayer :payment />` draws it, `payOrder` says how it ended.
 * Undefined: a payment runs already, or the host couldn't be asked how this one may be paid.
 */
export function useOrderPayment(
  host: {
    topUp?: (shortfall: string) => unknown
    /** How the missing password is called where there is nothing to pay. */
    password?: '提现密码'
    /** The keypad names the points, whatever pays the rest. */
    showPoints?: boolean
  } = {},
) {
  let due: PaymentTarget
  const money = ref<{ balance?: string; promotion?: string }>({})
  let reading: Promise<unknown> | undefined
  const readMoney = () =>
    (reading = getMoneyInfo().then(
      ({ code, data }) => code === 200 && (money.value = data),
      () => {}, // the sheet does without
    ))
  onShow(readMoney)

  const payment = usePayment({
    variant: 'types',
    wechatAs: 'wxpay',
    topUp: host.topUp,
    keypad: type =>
      due.points && (type === 'zero' || host.showPoints)
        ? { label: '积分', amount: due.points, password: host.password }
        : type === 'zero'
          ? { password: host.password }
          : {},
    async send(pay_type, pay_password) {
      const sent = { pay_type, method: 'app', main_orderid: due.id, table: due.table, pay_password } as const
      const reply = await request('order/orderPay', sent)
      if (reply.code === 200 && pay_password) void readMoney()
      return reply
    },
  })

  const { submit: payOrder } = useSubmit(async (next: PaymentTarget): Promise<Outcome | undefined> => {
    due = next
    const { table, id, amount } = due
    if (!toCents(amount)) return payment.pay({ money: amount })
    const { code, msg, data } = await request('order/canPayType', { table, order_id: id }, { isReturn: 1 })
    if (code !== 200) return void toast(msg)
    if (due.balance === undefined) await reading // the sheet proposes what covers the amount
    const { balance = money.value.balance, promotion = money.value.promotion } = due
    return payment.pay({ money: amount, balance, promotion, payTypes: data.can_pay_type })
  })
  return { payment, payOrder }
}
