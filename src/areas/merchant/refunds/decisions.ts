import { isInState, refundType } from '@/areas/order/refund/states'
import { isSame } from '@/common/data/current'
import { toCents, yuan } from '@/common/money'
import { accepted, request, Unanswered } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import type { Decision, OlderRefund, RefundStage, ShopRefund } from './api'

export const isReturn = ({ or_refund_type }: Pick<RefundStage, 'or_refund_type'>) =>
  or_refund_type === refundType.withReturn

const agreements: Record<string, 'order/okRefund' | 'order/delayRefund'> = {
  1: 'order/okRefund',
  2: 'order/delayRefund',
}
/** An exchange, for one, has no call. */
export const canAgree = ({ or_refund_type }: Pick<RefundStage, 'or_refund_type'>) =>
  Object.hasOwn(agreements, or_refund_type)

/** The older records have the amount in a field, the others in a line. */
type WithAmount = Partial<Pick<OlderRefund, 'or_refund_money'> & Pick<ShopRefund, 'info_arr' | 'detail_arr'>>
const amountOf = ({ or_refund_money, info_arr = [], detail_arr = [] }: WithAmount) =>
  or_refund_money === undefined
    ? [...info_arr, ...detail_arr].find(({ name }) => name.includes('退款金额'))?.value
    : `¥${yuan(toCents(or_refund_money))}`

/** Asks before an agreement that pays at once. */
export const confirmPayment = (refund: WithAmount) =>
  modal({ title: '提示', content: `同意后，${amountOf(refund) ?? '款项'}将立即退还给买家` })

interface Options<Refund> {
  /** What the merchant's tap was meant for. */
  meant: RefundStage & WithAmount
  readAgain: () => Promise<{ code: number; msg: string; data: Refund }>
  /** Shows the refund if it isn't any more what the tap was meant for. Then nothing is sent, and the action ends. */
  onChanged: (refund: Refund) => unknown
  fields: Omit<Decision, 'or_sn'>
  json?: boolean
}

/**
 * The host takes a decision for the state that the refund is in by then: it would pay for goods that aren't back, or
 * refuse those that a colleague has let the buyer send back. Until then the buyer may apply anew, for another amount.
 */
async function decide<Refund extends RefundStage & { or_sn: string }>(
  action: 'order/refusedOrder' | 'order/okRefund' | 'order/delayRefund',
  { meant, readAgain, onChanged, fields, json }: Options<Refund>,
) {
  const now = await accepted(readAgain())
  if (!now?.or_status) throw new Unanswered('failed')
  const tell = (refund: RefundStage & WithAmount) => [refund.or_status, refund.or_refund_type, amountOf(refund)]
  if (!isSame(tell(now), tell(meant))) {
    toast('退款申请已变化，请重新确认')
    await onChanged(now)
    throw new Unanswered('refused')
  }
  // Not resent after a login, since the state that was read is old by then.
  const options = { isBusiness: 1, isAgain: 1, json, movesMoney: true } as const
  return request(action, { or_sn: now.or_sn, ...fields }, options)
}

export const refuseRefund = <Refund extends RefundStage & { or_sn: string }>(options: Options<Refund>) =>
  decide('order/refusedOrder', options)

/** For an application it lets the goods of a return come back; once that is agreed, it pays. Without a return it pays at once. */
export function agreeToRefund<Refund extends RefundStage & { or_sn: string }>(options: Options<Refund>) {
  const { meant, fields } = options
  const letsGoodsBack = isInState(meant, 'applied') && isReturn(meant)
  const shop_address_id = letsGoodsBack ? fields.shop_address_id : undefined
  return decide(agreements[meant.or_refund_type]!, { ...options, fields: { ...fields, shop_address_id } })
}
