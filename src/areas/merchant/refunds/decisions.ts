import { isSame } from '@/common/data/current'
import { toCents, yuan } from '@/common/money'
import { request } from '@/config/request'
import { modal } from '@/kit/dialogs'
import type { Decision, OlderRefund, RefundStage, ShopRefund } from './api'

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

/** The older records have the amount in a field, the others in a line. */
type WithAmount = Partial<Pick<OlderRefund, 'or_refund_money'> & Pick<ShopRefund, 'info_arr' | 'detail_arr'>>
const amountOf = ({ or_refund_money, info_arr = [], detail_arr = [] }: WithAmount) =>
  or_refund_money === undefined
    ? [...info_arr, ...detail_arr].find(({ name }) => name.includes('退款金额'))?.value
    : `¥${yuan(toCents(or_refund_money))}`

/** For an agreement that pays at once. */
export const confirmsPayment = (refund: WithAmount) =>
  modal({ title: '提示', content: `同意后，${amountOf(refund) ?? '款项'}将立即退还给买家` })

interface Agreement<Refund> {
  /** What the merchant's tap was meant for. */
  meant: RefundStage & WithAmount
  readAgain: () => Promise<{ code: number; msg: string; data: Refund }>
  fields: Omit<Decision, 'or_sn'>
  json?: boolean
}

/**
 * Agrees to a refund, unless it has changed: then `changed` is the new record and nothing was sent. One call lets the
 * goods come back in state 1 and pays in state 4, so from an outdated page it would pay for goods that aren't back. And
 * until the merchant decides, the buyer may apply anew, for another amount.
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
  const tell = (refund: RefundStage & WithAmount) => [refund.or_status, refund.or_refund_type, amountOf(refund)]
  if (!isSame(tell(now.data), tell(meant)))
    return { isAgreed: false, msg: '退款申请已变化，请重新确认', changed: now.data }
  const action = agreements[meant.or_refund_type]!
  // Not resent after a login, since the state that was read is old by then.
  const { code, msg } = await request(
    action,
    { or_sn: now.data.or_sn, ...shop, ...(sendsAddress && { shop_address_id }) },
    { isBusiness: 1, isAgain: 1, json, movesMoney: true },
  )
  return { isAgreed: code === 200, msg }
}
