/*
 * Builds seeded orders whose amounts and times follow from their status, so that a seed names
 * little more than a user, an id and the goods. `line`, `service` and `basket` prepare the lines
 * and `order` fills in the rest. Whatever is passed in `more` is spread last and replaces the
 * derived values.
 */
import type { Person } from '../../core/people'
import { sum } from '../../core/rows'
import { day, minute } from '../../core/time'
import { services } from '../local/services'
import { freightTo } from '../mall/freight'
import type { Goods } from '../mall/goods'
import { shops } from '../mall/shops'
import { orderLine, type OrderLine } from './lines'
import type { OrderRecord } from './orders'

/** An order with timestamps and payment that fit its status. */
export function order(
  user: Person,
  id: number,
  status: OrderRecord['status'],
  line: OrderLine,
  more: Partial<OrderRecord> = {},
) {
  const { source, shop } = line.goods
  // Goods from the points mall cost points, and cash and freight are then 0.
  const points = source === 'integral' ? line.sku.points * line.count : 0
  // Order 2019 is 19 days and 20 minutes old, so higher ids within a thousand are older. Status 0
  // is 5 minutes old whatever the id.
  const madeAt = Date.now() - (status ? (id % 1000) * (day + minute) + minute : 5 * minute)
  // A status 5 order counts as paid only if it has a refund.
  const paid = more.refund || (status && status !== 5 && !more.atShop)
  const isService = shops.get(shop)!.type === 2
  // Status 5 has to be ruled out first, as it would pass the comparison.
  const isFulfilled = status !== 5 && status >= (isService ? 3 : 2)
  return {
    id,
    main: 70000 + id,
    user: user.id,
    shop,
    source,
    status,
    refund: 0,
    lines: [line],
    cash: points ? 0 : line.price * line.count,
    freight: points ? 0 : freightTo(line.goods, '云南省', line.count),
    discount: 0,
    points,
    to: { name: user.nickname, phone: user.mobile, address: '云南省大理白族自治州大理市下关街道苍山路88号' },
    message: '',
    paidBy: paid ? 'balance' : '',
    madeAt,
    paidAt: paid ? madeAt + 2 * minute : undefined,
    shippedAt: isFulfilled ? madeAt + 600 * minute : undefined,
    receivedAt: isFulfilled && status >= 3 ? madeAt + 720 * minute : undefined,
    ...more,
  } satisfies OrderRecord
}
export const line = (one: Goods, count = 1, sku = one.skus[0]!) => orderLine(one, sku, count)

/** An order line for a service that is redeemed at a local shop. */
export const service = (title: string) => line(services.find(one => one.seededTitle === title)!)

/** An order of several lines from one shop. */
export function basket(
  user: Person,
  id: number,
  status: OrderRecord['status'],
  all: Goods[],
  more?: Partial<OrderRecord>,
) {
  const lines = all.map(one => line(one))
  // `order` would price the first line alone, so the sum replaces its cash. Each line has one
  // piece here, so prices need no count.
  const cash = sum(lines, ({ price }) => price)
  return order(user, id, status, lines[0]!, { lines, cash, ...more })
}
