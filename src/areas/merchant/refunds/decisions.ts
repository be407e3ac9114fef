import { request } from '@/config/request'
import { modal } from '@/kit/dialogs'
import type { Decision, RefundStage } from './api'

/** The states in which the merchant has something to decide. */
export const APPLIED = 1
export const AGREED = 4

export const isReturn = ({ or_refund_type }: Pick<RefundStage, 'or_refund_type'>) => or_refund_type === 2

const agreements: Record<string, 'order/okRefund' | 'order/delayRefund'> = {
  1: 'order/okRefund',
  2: 'order/delayRefund',
}
/** An exchange, for one, has no call. */
export const canAgree = ({ or_refund_type }: Pick<RefundStage, 'or_refund_type'>) =>
  Object.hasOwn(agreements, or_refund_type)

export const refuseRefund = (fields: Decision & { remark?: string }) =>
  request('order/refusedOrder', fields, { isBusiness: 1, movesMoney: true })

/** For an agreement that pays at once. */
export const confirmsPayment = (amount: string) =>
  modal({ title: '提示', content: `同意后，${amount}将立即退还给买家` })

interface Agreement<Refund> {
  /** The state and the type that the merchant's tap was meant for. */
  meant: RefundStage
  readAgain: () => Promise<{ code: number; msg: string; data: Refund }>
  fields: Omit<Decision, 'or_sn'>
  json?: boolean
}

/**
 * Agrees to a refund, unless it has changed: then `changed` is the new record and nothing was sent. One call lets the
 * goods come back in state 1 and pays in state 4, so from an outdated page it would pay for goods that aren't back.
 */
export async function agreeToRefund<Refund extends RefundStage & { or_sn: string }>({
  meant,
  readAgain,
  fields,
  json,
}: Agreement<Refund>): Promise<{ isAgreed: boolean; msg: string; changed?: Refund }> {
  const { shop_address_id, ...shop } = fields
  const sendsAddress = meant.or_status === APPLIED && isReturn(meant)
  // The buyer would have no place to send the goods to.
  if (sendsAddress && shop_address_id === undefined) return { isAgreed: false, msg: '请选择退货地址' }
  const now = await readAgain()
  if (now.code !== 200 || !now.data?.or_status) return { isAgreed: false, msg: now.msg }
  const isSame = (['or_status', 'or_refund_type'] as const).every(name => now.data[name] === meant[name])
  if (!isSame) return { isAgreed: false, msg: '退款状态已变化，请重新确认', changed: now.data }
  const action = agreements[meant.or_refund_type]!
  // Not resent after a login, since the state that was read is old by then.
  const { code, msg } = await request(
    action,
    { or_sn: now.data.or_sn, ...shop, ...(sendsAddress && { shop_address_id }) },
    { isBusiness: 1, isAgain: 1, json, movesMoney: true },
  )
  return { isAgreed: code === 200, msg }
}
