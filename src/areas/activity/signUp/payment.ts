import { useFreshMoney } from '@/areas/wallet/moneyInfo'
import { toCents } from '@/common/money'
import { usePayment, type Bill } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { usePage, type QueryOf } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { Route } from '@/routes'
import type { Quote } from './api'

const kinds = {
  'pages/report/success': { source: 'report', flag: 'meetPayState', variant: 'types' },
  'pages/train/success': { source: 'train', flag: 'trainPayState', variant: 'typesFirst' },
} as const
type PayAction = 'activity/pay' | 'activity/paySubs' | 'activity_tc/pay'

export const hasWayToPay = ({ pay_amount, can_pay_type }: Quote) => toCents(pay_amount) <= 0 || !!can_pay_type?.length

/** Prices and pays a sign-up, then gives way to its result page. Render it with `<PaymentLayer :payment />`. */
export function useSignUpPayment<Result extends keyof typeof kinds>(resultRoute: Result) {
  const { flag, variant } = kinds[resultRoute]
  const page = usePage()
  const freshMoney = useFreshMoney()
  const { leave, leaveAgain } = useLeave(resultRoute)

  let current: { action: PayAction; quote: Quote; resultQuery: QueryOf<Result> }
  const payment = usePayment({
    variant,
    zeroAsksPassword: false,
    keepsSheet: true,
    // With the attendee: a parent may sign up one child after the other.
    subject: () => ({ id: page.query.id, name: current.resultQuery.name }),
    proof: { show: () => showResult(1) },
    send(pay_type, pay_password = '') {
      const { pay_uk, pay_amount } = current.quote
      storage.set(flag, 0)
      const fields = { pay_uk, pay_amount, pay_type, pay_source: 'app', pay_password } as const
      return request(current.action, fields).finally(loading())
    },
  })

  /** `lost` 1: the page waits for the host's confirmation. */
  const showResult = (lost?: 1) => leave<Route>(resultRoute, { ...current.resultQuery, lost })

  /** Runs a pricing request under a mask. Undefined: the page has closed, or has been paid from and is leaving. */
  async function price<Reply>(ask: () => Promise<Reply>) {
    if (leaveAgain.value) return void (await leaveAgain.value())
    const reply = await ask().finally(loading())
    return page.isClosed ? undefined : reply
  }

  async function pay(action: PayAction, quote: Quote, resultQuery: QueryOf<Result>) {
    const { pay_amount: money, can_pay_type } = quote
    const payTypes = can_pay_type ?? []
    // Masked, or a second purchase could be priced meanwhile and take the place of the one that the sheet shows.
    const { balance, promotion } = (toCents(money) > 0 && (await freshMoney.current().finally(loading()))) || {}
    if (page.isClosed) return
    current = { action, quote, resultQuery }
    const preset = variant === 'typesFirst' ? (payTypes[0] as Bill['preset']) : undefined
    const { end } = await payment.pay({ money, balance, promotion, payTypes, preset })
    if (end === 'noOrder') toast('支付失败')
    if (end !== 'paid') return
    publish('signedUp', { source: kinds[resultRoute].source, id: page.query.id ?? '' })
    await showResult()
  }

  return { payment, price, pay }
}
