import { returnStock, type Goods, type Sku } from '../mall/goods'
import { shops } from '../mall/shops'
import { table } from '../../core/tables'
import type { Person } from '../../core/people'
import { changeBalance, type Currency } from '../../core/money'
import { refuse } from '../../core/refuse'
import { useCoupon } from './coupons'
import { firstOrders } from './firstOrders'

export interface OrderLine {
  goods: Goods
  sku: Sku
  count: number
  /** For one piece, in cents. */
  price: number
}

/** What one shop sends to one buyer; a purchase from two shops makes two. Amounts in cents. */
export interface OrderRecord {
  id: number
  main: number
  user: number
  shop: number
  source: string
  /** 0 unpaid → 1 paid → 2 shipped → 3 received → 4 evaluated; 0 → 5 by cancelling or by its deadline. */
  status: 0 | 1 | 2 | 3 | 4 | 5
  refund: number
  lines: OrderLine[]
  cash: number
  freight: number
  discount: number
  points: number
  coupon?: number
  to: { name: string; phone: string; address: string }
  message: string
  paidBy: string
  madeAt: number
  paidAt?: number
  shippedAt?: number
  /** He has moved it to another address, which he may once. */
  moved?: boolean
  extended?: boolean
  hidden?: boolean
  /** To be paid when it is used up. */
  atShop?: boolean
  /** The partner's application that it was bought by. */
  application?: number
  /** Sent from a partner's stock. */
  fromWarehouse?: boolean
}

export const minute = 60_000
export const deadline = ({ madeAt }: OrderRecord) => madeAt + 1440 * minute
export const toPay = ({ cash, freight, discount }: OrderRecord) => Math.max(0, cash + freight - discount)
export const expressNo = ({ id }: OrderRecord) => `SF10${String(73000000 + id)}`

export const orders = table<OrderRecord>('orders', firstOrders)

/** Whose deadline has passed is closed before anybody looks. */
export function allOrders(user: Person) {
  const mine = orders.filter(order => order.user === user.id && !order.hidden)
  for (const order of mine) if (order.status === 0 && deadline(order) < Date.now()) close(order)
  return mine.toSorted((a, b) => b.madeAt - a.madeAt)
}
export const ownOrder = (user: Person, id: string | undefined) =>
  allOrders(user).find(order => String(order.id) === id) ?? refuse('订单不存在')

/** Nothing was paid: stock and coupon go back. */
export function close(order: OrderRecord) {
  order.status = 5
  returnStock(order.lines)
  if (order.coupon) useCoupon(order.coupon, false)
}

/** The money has come, from wherever. */
export function markPaid(order: OrderRecord, by: string) {
  order.status = 1
  order.paidBy = by
  order.paidAt = Date.now()
}

/** Takes what the orders cost from a purse, and the points that they cost; all or nothing. */
export function payFrom(user: Person, purse: Currency | undefined, due: OrderRecord[]) {
  const points = due.reduce((sum, order) => sum + order.points, 0)
  const amount = due.reduce((sum, order) => sum + toPay(order), 0)
  const why = `购买商品（订单${due.map(({ id }) => id).join('、')}）`
  if (points) changeBalance(user, 'points', -points, why)
  try {
    if (purse && amount) changeBalance(user, purse, -amount, why)
  } catch (error) {
    if (points) changeBalance(user, 'points', points, '支付失败退回')
    throw error
  }
}

export const shopOf = ({ shop }: OrderRecord) => shops.get(shop)!
/** Used up in a local shop, instead of sent. */
export const isService = (order: OrderRecord) => shopOf(order).type === 2

/** The merchant sends the goods, or has given the service. */
export function fulfil(order: OrderRecord) {
  if (order.status !== 1 && !(order.status === 2 && isService(order))) refuse('订单不是待发货状态')
  order.status = isService(order) ? 3 : 2
  order.shippedAt = Date.now()
}
