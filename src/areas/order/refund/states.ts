import type { RefundRecord } from './api'

/** `or_status`, the same for buyers and merchants. */
export const refundState = { applied: 1, revoked: 2, refused: 3, agreed: 4, refunded: 5 } as const
export const refundType = { moneyOnly: 1, withReturn: 2 } as const

export const isInState = (
  refund: Pick<RefundRecord, 'or_status'> | null | undefined,
  state: keyof typeof refundState,
) => refund?.or_status === refundState[state]

interface StateLook {
  icon: string
  /** The heading of the older detail. */
  olderTitle: string
  /** The last two steps of the progress bar: the merchant's decision and the payout. */
  steps: ['open' | 'failed' | 'done', 'open' | 'done']
}
const paidOut = '商家同意退款,退款成功'
const refunded: StateLook = {
  icon: 'i-ri-checkbox-circle-line text-accent',
  olderTitle: paidOut,
  steps: ['done', 'done'],
}
const looks: Record<number, StateLook> = {
  [refundState.applied]: { icon: 'i-ri-time-line text-accent', olderTitle: '退款申请中', steps: ['open', 'open'] },
  [refundState.revoked]: { icon: 'i-ri-arrow-go-back-line text-dim', olderTitle: '已撤销', steps: ['failed', 'open'] },
  [refundState.refused]: { icon: 'i-ri-close-circle-line text-dim', olderTitle: '商家拒绝', steps: ['failed', 'open'] },
  [refundState.agreed]: { icon: 'i-ri-truck-line text-accent', olderTitle: paidOut, steps: ['done', 'open'] },
  [refundState.refunded]: refunded,
}
export const lookOf = (state: number) => looks[state] ?? { ...refunded, steps: ['open', 'open'] as const }

/** The four steps of the progress bar; none where the host names none. */
export function progressOf({ or_status, user_status_data }: RefundRecord) {
  const later = user_status_data?.progress ?? []
  const labels = ['申请退款', ...later.map(({ name }) => name)]
  const states = ['done', 'done', ...lookOf(or_status).steps] as const
  return later.length ? states.map((state, index) => ({ label: labels[index] ?? '', state })) : []
}

/** The merchant has agreed to a return, and no parcel has been entered yet. */
export const awaitsParcel = (refund: RefundRecord) =>
  isInState(refund, 'agreed') && refund.refund_type === refundType.withReturn && !refund.logistics_list?.length
