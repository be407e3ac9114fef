import { byPlatform } from '@/common/money/payment'
import { toast } from '@/kit/dialogs'
import { useOrderPayment, type OrderPaymentOptions, type PaymentTarget } from './payment'

/** Pays an order on a page that stays open and toasts the outcome. `paid` is the toast after a password payment. */
export function usePayHere(paid: string, options?: OrderPaymentOptions) {
  const { payment, payOrder, wasRefused } = useOrderPayment(options)
  return {
    payment,
    /** Undefined if the order is unchanged. Otherwise reload it. */
    async payHere(due: PaymentTarget) {
      const { end, type } = (await payOrder(due)) ?? {}
      if (end === 'failed') toast('支付失败，请稍后再试')
      if (end === 'paid' && !byPlatform(type)) toast(paid)
      if (end === 'paid' || end === 'lost' || wasRefused()) return { end, byPlatform: byPlatform(type) }
    },
  }
}
