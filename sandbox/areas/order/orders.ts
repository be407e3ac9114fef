import { sum } from '../../core/rows'
import { articleOf } from '../agent/warehouse/articles'
import { bookIn } from '../agent/warehouse/stock'
import { shops } from '../mall/shops'
import { countSales, returnStock } from '../mall/stock'
import { shopsOf } from '../merchant/shops'
import { table } from '../../core/tables'
import { people, type Person } from '../../core/people'
import { balanceOf, changeBalance, type Currency } from '../../core/money'
import { refuse } from '../../core/refuse'
import { day } from '../../core/time'
import { useCoupon } from './coupons'
import { firstOrders } from './firstOrders'
import type { OrderLine } from './lines'

export type { OrderLine }

export interface OrderParcel {
  courier: string
  number: string
  /** The index of the order's line that it holds. */
  line: number
}

/** One shop's order. A purchase from two shops creates two, with the same `main`. Amounts are in cents. */
export interface OrderRecord {
  id: number
  main: number
  user: number
  shop: number
  source: string
  /** 0 unpaid → 1 paid → 2 shipped → 3 received → 4 reviewed; 5 closed: cancelled, past its deadline or fully refunded. */
  status: 0 | 1 | 2 | 3 | 4 | 5
  /** 1 while the merchant has to decide on a refund, 2 from his agreement on, else 0. */
  refund: number
  lines: OrderLine[]
  cash: number
  freight: number
  discount: number
  points: number
  /** What those points take off the price of a service. */
  pointsOff?: number
  /** What lucky bags take off it. */
  luckyOff?: number
  coupon?: number
  to: { name: string; phone: string; address: string }
  message: string
  paidBy: string
  madeAt: number
  paidAt?: number
  /** For a service: when it was verified. */
  shippedAt?: number
  /** When the buyer confirmed the receipt, or the service was verified. */
  receivedAt?: number
  /** Left out: a shipped order travels in one parcel. */
  parcels?: OrderParcel[]
  /** The address has been changed, which is allowed once. */
  moved?: boolean
  extended?: boolean
  hidden?: boolean
  /** Paid at the shop, when it is redeemed. */
  atShop?: boolean
  /** A bill at a local shop's till: once it is paid, there is nothing to redeem. */
  isBill?: boolean
  /** The id of the partner's purchase application. */
  application?: number
  /** Shipped from a partner's warehouse. */
  fromWarehouse?: boolean
  /** The live in which it was sold. */
  historyId?: number
  /** The code of the share that the buyer last followed. */
  shareCode?: string
  /** What the user who shared the goods earns. */
  commission?: number
}

export const deadline = ({ madeAt }: OrderRecord) => madeAt + day
export const toPay = ({ cash, freight, discount, pointsOff = 0, luckyOff = 0 }: OrderRecord) =>
  Math.max(0, cash + freight - discount - pointsOff - luckyOff)
export const orderNumber = ({ main, id }: OrderRecord) => `CX${main}${id}`
export const pieceCount = (lines: OrderLine[]) => sum(lines, ({ count }) => count)
/** It was paid in the app, isn't completed, and no refund of it has been agreed to. */
export const isRefundable = ({ status, atShop, refund }: OrderRecord) =>
  [1, 2, 3].includes(status) && !atShop && refund !== 2

export const orders = table<OrderRecord>('orders', firstOrders)

/** Newest first. Closes unpaid ones that are past their deadline. */
export function ordersWhere(fits: (order: OrderRecord) => unknown) {
  const found = orders.filter(fits)
  for (const order of found) if (order.status === 0 && deadline(order) < Date.now()) close(order)
  return found.toSorted((a, b) => b.madeAt - a.madeAt)
}
export const allOrders = (user: Person) => ordersWhere(order => order.user === user.id && !order.hidden)
export const ownOrder = (user: Person, id: string | undefined) =>
  allOrders(user).find(order => String(order.id) === id) ?? refuse('订单不存在')

export const isSoldBy = (user: Person, order: OrderRecord) => shopsOf(user).some(({ id }) => id === order.shop)
/** The order with this id or number, if one of the user's shops has sold it. */
export const findSoldOrder = (user: Person, key: string | undefined) =>
  ordersWhere(order => [String(order.id), orderNumber(order)].includes(key!) && isSoldBy(user, order))[0]
export const soldOrder = (user: Person, key: string | undefined) => findSoldOrder(user, key) ?? refuse('订单不存在')

/** Closes an unpaid order and returns its stock, its coupon and what a service's commit deducted. */
export function close(order: OrderRecord) {
  order.status = 5
  returnStock(order.lines)
  if (order.coupon) useCoupon(order.coupon, false)
  const [buyer, why] = [people.get(order.user)!, `订单${order.id}关闭退回`]
  if (order.pointsOff) changeBalance(buyer, 'points', order.pointsOff, why)
  if (order.luckyOff) changeBalance(buyer, 'lucky', order.luckyOff, why)
}

/** Marks an order as paid, by any method. */
export function markPaid(order: OrderRecord, by: string) {
  order.status = order.isBill ? 3 : 1
  order.paidBy = by
  order.paidAt = Date.now()
  countSales(order.lines)
  if (order.source === 'cloud_store_in') putIntoWarehouse(order)
}

/** A stock purchase is complete once it is paid: nothing is shipped, and nothing can be refunded. */
function putIntoWarehouse(order: OrderRecord) {
  for (const line of order.lines) bookIn(people.get(order.user)!, articleOf(line), line.count, orderNumber(order))
  order.status = 4
  order.receivedAt = order.paidAt
}

/** The points that are taken with the payment. A service's were taken when it was ordered. */
export const pointsDue = (due: OrderRecord[]) => sum(due, order => (isService(order) ? 0 : order.points))

/** Deducts the orders' amount from a balance, and their points: both or neither. */
export function payFrom(user: Person, currency: Currency | undefined, due: OrderRecord[]) {
  const points = pointsDue(due)
  const amount = sum(due, toPay)
  const why = `购买商品（订单${due.map(({ id }) => id).join('、')}）`
  if (points > balanceOf(user, 'points')) refuse('积分不足')
  if (currency && amount) changeBalance(user, currency, -amount, why)
  if (points) changeBalance(user, 'points', -points, why)
}

export const shopOf = ({ shop }: OrderRecord) => shops.get(shop)!
/** Whether the order is redeemed at a local shop rather than shipped. */
export const isService = (order: OrderRecord) => shopOf(order).type === 2

const statusTexts = [
  '等待买家付款',
  '买家已付款，等待卖家发货',
  '卖家已发货',
  '交易成功，快去评价吧',
  '交易已完成',
  '交易关闭',
]
const payers: Record<string, string> = {
  balance: '能量余额',
  promotion: '能量收益',
  wxpay: '微信支付',
  alipay: '支付宝',
  zero: '零元支付',
}
export const payerText = ({ paidBy }: OrderRecord) => payers[paidBy] ?? paidBy

export const statusText = (order: OrderRecord) =>
  isService(order) && [1, 2].includes(order.status) ? '等待到店消费' : statusTexts[order.status]!

/** The merchant ships the goods or redeems the service. */
export function fulfil(order: OrderRecord) {
  if (order.status !== 1 && !(order.status === 2 && isService(order))) refuse('订单不是待发货状态')
  if (order.refund === 1) refuse('订单退款中，请先处理退款')
  order.status = isService(order) ? 3 : 2
  order.shippedAt = Date.now()
  if (isService(order)) order.receivedAt = order.shippedAt
}
