import { reactive } from 'vue'
import type { FreshMoney } from '@/areas/wallet/moneyInfo'
import { useSubmit } from '@/common/data/submit'
import { usePayment } from '@/common/money/payment'
import { requireLogin } from '@/config/session'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { networkErrorText } from '@/kit/unanswered'
import type { CardPayment } from '../books/api'

export const shortOfBalance = '您的能量余额不足，请问是否充值？'

interface Card {
  /** Names the card, and the book that it opens. */
  subject: string
  price: () => Promise<string | number>
  /** Reads again what the card would open. True if the host has answered. */
  readAccess: () => Promise<boolean>
  isOwned: () => boolean
  send: (fields: CardPayment) => Promise<{ code: number; msg: string; data: unknown }>
  shortOf?: string
  onPaid: () => unknown
  /** WeChat Pay or Alipay failed or was cancelled. */
  onFailed: (text: string) => unknown
}

/** Buying a month card or the year card. */
export function useCardPurchase(card: Card, freshMoney: FreshMoney) {
  const page = usePage()
  const payment = usePayment({
    variant: 'balance',
    shortOf: card.shortOf,
    proof: { name: '余额', show: readOutcome },
    send(pay_type, pay_password = '', pay_amount) {
      const sending = card.send({ pay_amount, pay_type, pay_source: 'app', pay_password })
      return pay_password ? sending.finally(loading()) : sending
    },
  })

  /** A payment has succeeded or gone unanswered. The host may book it late, so it is asked before every further one. */
  let mayHavePaid = false
  async function readOutcome() {
    mayHavePaid = true
    return (await Promise.all([freshMoney.read(), card.readAccess()])).every(Boolean)
  }

  const { submit: show_pay } = useSubmit(async () => {
    if (!(await requireLogin())) return
    if (mayHavePaid && !(await readOutcome().finally(loading()))) return toast(networkErrorText)
    const money = await card.price().finally(loading())
    if (card.isOwned()) return
    const balance = (await freshMoney.current().finally(loading()))?.balance
    if (!page.isOnTop) return

    const { end } = await payment.pay({ money, balance, subject: card.subject, once: true })
    if (end === 'failed') card.onFailed('支付失败，请稍后再试')
    if (end !== 'paid') return
    card.onPaid()
    void readOutcome()
  })

  return reactive({ payment, show_pay })
}
