import { confirmResend } from '@/common/data/resend'
import { byPlatform, type Outcome } from '@/common/money/payment'
import type { Id } from '@/config/request'

/** An order as its own page and the lists name it. */
interface OrderName {
  table: string
  id: Id
}
const keyOf = ({ table, id }: OrderName) => `${table === 'service_order' ? 'service' : 'goods'} ${id}`

/**
 * The orders for which WeChat Pay or Alipay has taken the money, or may have. The host learns it from them, sometimes
 * a minute later. Until then it shows the order as unpaid and would take a second payment.
 */
const settling = new Set<string>()

/** Call it with the outcome of each payment. */
export function noteOutcome(order: OrderName, { type, end }: Outcome) {
  if (byPlatform(type) && (end === 'paid' || end === 'lost')) settling.add(keyOf(order))
}

/** Asks first where the order may be paid already. */
export const mayPay = async (order: OrderName) => !settling.has(keyOf(order)) || confirmResend('支付')
