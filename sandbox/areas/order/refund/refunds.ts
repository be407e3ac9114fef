import { changeBalance } from '../../../core/money'
import { people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { table } from '../../../core/tables'
import { returnStock } from '../../mall/stock'
import { reclaimIncome } from '../../wallet/pendingIncome'
import { handOver } from '../logistics/shipments'
import { isRefundable, isService, orders, toPay, type OrderLine, type OrderRecord } from '../orders'
import { firstRefunds } from './seed'

/** One table for buyers and merchants. Only the functions below change a refund's state. */
export interface Refund {
  id: number
  order: number
  /** The id of the one goods that it is about; left out: the whole order. */
  goods?: number
  /** 1 applied → 2 revoked, 3 refused or 4 agreed; 4 → 5 refunded. */
  state: 1 | 2 | 3 | 4 | 5
  /** 1: money only; 2: the goods go back. */
  type: 1 | 2
  reason: string
  explanation: string
  /** Paths on the CDN, or full addresses. */
  pictures: string[]
  /** Why the merchant has refused. */
  remark?: string
  /** Where the merchant wants the goods. */
  returnTo?: { name: string; phone: string; area_name: string; address: string }
  parcels: { courier: string; number: string; goods: number[] }[]
  appliedAt: number
  decidedAt?: number
  refundedAt?: number
}
export const refunds = table<Refund>('refunds', firstRefunds)

export const orderOf = (refund: Refund) => orders.get(refund.order)!
export const refundsOf = (user: Person) =>
  refunds.filter(refund => orderOf(refund).user === user.id).toSorted((a, b) => b.appliedAt - a.appliedAt)
export const ownRefund = (user: Person, id: string | number | undefined) =>
  refundsOf(user).find(refund => String(refund.id) === String(id)) ?? refuse('退款申请不存在')

/** The lines that a refund covers and what comes back for them: cents, of which `freight`, and points. */
export function coverOf(order: OrderRecord, goods?: number) {
  const lines = order.lines.filter(line => goods === undefined || line.goods.id === goods)
  if (!lines.length) refuse('订单中没有该商品')
  if (lines.length === order.lines.length)
    return {
      lines,
      isWhole: true,
      cents: toPay(order),
      freight: Math.min(order.freight, toPay(order)),
      points: order.points,
    }
  const worth = (some: OrderLine[]) => sum(some, ({ price, count }) => price * count)
  const shareOf = (whole: number) => Math.max(0, Math.floor((whole * worth(lines)) / worth(order.lines)))
  return {
    lines,
    isWhole: false,
    cents: shareOf(toPay(order) - order.freight),
    freight: 0,
    points: shareOf(order.points),
  }
}

export function checkRefundable(order: OrderRecord) {
  if (!isRefundable(order)) refuse(order.refund === 2 ? '商家已同意退款，请勿重复申请' : '该订单不能申请退款')
}

function setState(refund: Refund, state: Refund['state']) {
  refund.state = state
  orderOf(refund).refund = { 1: 1, 2: 0, 3: 0, 4: 2, 5: 2 }[state]
}

/** While the merchant hasn't decided, a second application changes the first one. */
export function apply(
  order: OrderRecord,
  wish: Pick<Refund, 'goods' | 'type' | 'reason' | 'explanation' | 'pictures'>,
) {
  checkRefundable(order)
  coverOf(order, wish.goods)
  if (wish.type === 2 && isService(order)) refuse('到店服务无需退货，请选择仅退款')
  if (wish.type === 2 && !order.shippedAt) refuse('商品还未发货，请选择仅退款')
  const pending = refunds.find(refund => refund.order === order.id && refund.state === 1)
  if (pending) return Object.assign(pending, wish)
  const refund = refunds.add({ ...wish, order: order.id, state: 1, parcels: [], appliedAt: Date.now() })
  setState(refund, 1)
  return refund
}

export const awaitsParcel = ({ state, parcels }: Refund) => state === 4 && !parcels.length

export function revoke(refund: Refund) {
  if (refund.state === 2) refuse('申请已撤销')
  if (refund.state !== 1 && !awaitsParcel(refund)) refuse('当前状态不能撤销')
  setState(refund, 2)
}

export function addParcels(refund: Refund, parcels: Refund['parcels']) {
  if (refund.state !== 4) refuse('当前状态不能填写物流')
  const numbers = [...refund.parcels, ...parcels].map(({ number }) => number)
  if (new Set(numbers).size < numbers.length) refuse('该物流单号已填写，请勿重复提交')
  refund.parcels.push(...parcels)
  for (const { courier, number } of parcels) handOver(courier, number, { isReturn: true })
}

/* ---- the merchant's side ---- */

/** A refund without a return is paid out at once. */
export function agree(refund: Refund) {
  if (refund.state !== 1) refuse('该申请已处理')
  setState(refund, 4)
  refund.decidedAt = Date.now()
  if (refund.type === 1) payOut(refund)
}

export function reject(refund: Refund, remark: string) {
  if (refund.state !== 1 && refund.state !== 4) refuse('该申请已处理')
  if (!remark) refuse('请填写拒绝原因')
  setState(refund, 3)
  Object.assign(refund, { remark, decidedAt: Date.now() })
}

/** What WeChat Pay and Alipay paid comes back to the balance. */
export const currencyOf = ({ paidBy }: OrderRecord) => (paidBy === 'promotion' ? 'promotion' : 'balance')

export function payOut(refund: Refund) {
  if (refund.state !== 4) refuse('当前状态不能退款')
  const order = orderOf(refund)
  const buyer = people.get(order.user)!
  const { lines, isWhole, cents, points } = coverOf(order, refund.goods)
  const why = `订单${order.id}退款`
  if (cents) changeBalance(buyer, currencyOf(order), cents, why, { isReturned: true })
  if (cents) reclaimIncome(order, cents / toPay(order))
  if (points) changeBalance(buyer, 'points', points, why)
  if (order.luckyOff) changeBalance(buyer, 'lucky', order.luckyOff, why)
  returnStock(lines)
  if (isWhole) order.status = 5
  setState(refund, 5)
  refund.refundedAt = Date.now()
}
