import { useFreshMoney } from '@/areas/wallet/moneyInfo'
import { toCents } from '@/common/money'
import { usePayment, type Bill } from '@/common/money/payment'
import { useLeave } from '@/common/navigation/leave'
import { request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { usePage, type Query, type QueryOf } from '@/kit/pages'
import { storage } from '@/kit/storage'
import type { Route } from '@/routes'
import type { Quote } from './api'
import { forgetSent, notePaid, noteSent, onSignedUp, payFlags, unansweredFor } from './signedUp'

const kinds = {
  'pages/report/success': { source: 'report', variant: 'types' },
  'pages/train/success': { source: 'train', variant: 'typesFirst' },
} as const
type PayAction = 'activity/pay' | 'activity/paySubs' | 'activity_tc/pay'

export const hasWayToPay = ({ pay_amount, can_pay_type }: Quote) => toCents(pay_amount) <= 0 || !!can_pay_type?.length

/** Prices and pays a sign-up, then gives way to its result page. Render it with `<PaymentLayer :payment />`. */
export function useSignUpPayment<Result extends keyof typeof kinds>(resultRoute: Result) {
  const { source, variant } = kinds[resultRoute]
  const flag = payFlags[source]
  const page = usePage()
  const { id = '' } = page.query
  const freshMoney = useFreshMoney()
  const { leave, leaveAgain } = useLeave(resultRoute)

  let current: { action: PayAction; quote: Quote; subject: string; result: Query }
  /** The payment sent from here. If the page has come back alone, that may have been before the phone ended the app. */
  let sentSubject = page.below ? undefined : unansweredFor(id)
  /** The host has confirmed it while its window was open. */
  let isConfirmed = false
  const payment = usePayment({
    variant,
    zeroAsksPassword: false,
    keepsSheet: true,
    toastsRefusal: true,
    // The page waits for the host's confirmation.
    proof: { show: () => showResult({ ...current.result, lost: 1 }) },
    async send(pay_type, pay_password = '') {
      const { action, quote, subject, result } = current
      const { pay_uk, pay_amount } = quote
      sentSubject = subject
      isConfirmed = false
      storage.set(flag, 0)
      storage.remove('hasOpenedCustomForm')
      noteSent({ source, id, subject, result })
      const fields = { pay_uk, pay_amount, pay_type, pay_source: 'app', pay_password } as const
      const reply = await request(action, fields).finally(loading())
      if (reply.code !== 200) forgetSent(subject)
      return reply
    },
  })

  const showResult = (result: Query) => leave<Route>(resultRoute, result)
  // Phones report payments as cancelled that have gone through.
  onSignedUp(source, ({ subject, result }) => {
    if (subject !== sentSubject || leaveAgain.value) return
    if (payment.busy) isConfirmed = true
    else void showResult(result)
  })

  /** Runs a pricing request under a mask. Undefined: the page has closed, or has been paid from and is leaving. */
  async function price<Reply>(ask: () => Promise<Reply>) {
    if (leaveAgain.value) return void (await leaveAgain.value())
    const reply = await ask().finally(loading())
    return page.isClosed ? undefined : reply
  }

  async function pay(action: PayAction, quote: Quote, result: QueryOf<Result>) {
    const { pay_amount: money, can_pay_type } = quote
    const payTypes = can_pay_type ?? []
    // Masked, or a second purchase could be priced meanwhile and take the place of the one that the sheet shows.
    const { balance, promotion } = (toCents(money) > 0 && (await freshMoney.current().finally(loading()))) || {}
    if (page.isClosed) return
    // Seats may be bought again. A sign-up is named with its attendee, since a parent may sign up one child after the other.
    const once = action !== 'activity/paySubs'
    const subject = once ? `sign-up of ${result.name} for ${source} ${id}` : `seats for activity ${id}`
    current = { action, quote, subject, result }
    const preset = variant === 'typesFirst' ? (payTypes[0] as Bill['preset']) : undefined
    const { end } = await payment.pay({ money, balance, promotion, payTypes, preset, subject, once })
    if (end === 'noOrder') toast('支付失败')
    if (end === 'paid') notePaid()
    if (end === 'paid' || (end === 'failed' && isConfirmed)) await showResult(result)
  }

  return { payment, price, pay }
}
