/*
 * Keeps the orders that warehouse owners fulfil, and answers the requests to list them, send them
 * off, follow them and see the earnings. The requests reach orders through `ordersOf`, which
 * refuses a warehouse that isn't the caller's. `fulfilOrder` moves an order from status 1 to 2 and
 * writes the delivery that `cloud_store/expressInfo` reads later, while the settlement list takes
 * the orders in status 4. Prices and earnings are not stored but follow from the lines.
 */
import type { DeliveryWay, MoneyKind, OrderDelivery, OrderList } from '@/areas/agent/warehouse/api'
import { pageOf, type Context, type Handlers, type Texts } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { table } from '../../../core/tables'
import { dateTime, day, minute } from '../../../core/time'
import { warehouseParcelNumber } from '../../order/logistics/seed'
import { handOver, shipmentOf, stationsOf } from '../../order/logistics/shipments'
import { inRange, isAmong } from './search'
import { customer, daysAgo, seededItems } from './seed'
import { items, ownWarehouse } from './stock'
import type { Addressee } from './types'

/** An order that the platform has passed to a warehouse's owner. Its goods don't come out of his stock. */
interface Order {
  id: number
  warehouse: number
  status: keyof typeof statusTexts
  /**
   * `item` is an id in the `items` table, which supplies the title, picture and price.
   */
  lines: { item: number; count: number }[]
  /** What beans took off the price, in cents. */
  beans: number
  to: Addressee
  madeAt: number
  /**
   * Missing until the order is sent off. `value` is a parcel number if the way is '快递配送', and
   * otherwise free text.
   */
  delivery?: { way: DeliveryWay; value: string; at: number }
  /** What the owner is paid in once the order is complete. */
  paysIn: MoneyKind
}
/**
 * The keys are also the values that an order's status may take, so a new status starts with its
 * text here.
 */
const statusTexts = { 1: '待发货', 2: '待收货', 3: '已收货', 4: '已完成', 5: '已关闭' }

/**
 * The remainder by 3 picks the way: index 4 is collected by the customer, 5 goes another way, 3
 * and 6 go by courier. The time is about 190 minutes after the order's own, because `daysAgo`
 * gives the same moment for the same days.
 */
function seededDelivery(index: number, days: number): Order['delivery'] {
  const at = daysAgo(days) + 190 * minute
  if (index % 3 === 1) return { way: '用户自提', value: '周六上午，沙溪寺登街5号', at }
  if (index % 3 === 2) return { way: '其他配送', value: '13900004188', at }
  // The courier has nothing on record yet for the first number.
  return { way: '快递配送', value: index === 3 ? '77000000001' : warehouseParcelNumber(days), at }
}

const orders = table<Order>('warehouse orders', () =>
  Array.from({ length: 28 }, (_, index) => {
    // Indexes 0 to 2 and 9 wait to be sent, 3 to 6 are on their way, 7 has been received and 8 is
    // closed. The list ends there, so 10 to 27 are complete.
    const status = ([1, 1, 1, 2, 2, 2, 2, 3, 5, 1] as const)[index] ?? 4
    // One order a day at first, then one every four days: index 9 is 9 days old, 10 is 40 and 27
    // is 108.
    const days = index < 10 ? index : index * 4
    const { honey, grapes, apples, tea } = seededItems
    const first = { item: [honey, grapes, apples][index % 3]!, count: 1 + (index % 2) }
    return {
      id: 9101 + index,
      warehouse: 12,
      status,
      lines: index % 4 === 1 ? [first, { item: tea, count: 1 }] : [first],
      beans: (index % 3) * 250,
      to: customer(index),
      madeAt: daysAgo(days),
      delivery: status === 1 || status === 5 ? undefined : seededDelivery(index, days),
      paysIn: index % 2 ? 'cheng_dou' : 'balance',
    }
  }),
)

const orderNumber = ({ id }: Order) => `YC26${id}`
/**
 * In cents. Beans come off once for the order, not for each line.
 */
const paidFor = ({ lines, beans }: Order) => sum(lines, ({ item, count }) => items.get(item)!.price * count) - beans
/**
 * Twelve percent in whole cents: 9990 paid gives 1198.8, so 1199.
 */
const earnedBy = (order: Order) => Math.round(paidFor(order) * 0.12)

/** `goods_id` is the id of one of the filter's options, and so that of an item. */
function ordersOf(user: Person, { cloud_store_id, goods_id }: { cloud_store_id: string; goods_id?: string }) {
  const { id } = ownWarehouse(user, cloud_store_id)
  // One matching line is enough, so an order of honey and tea is found under either.
  return orders.filter(({ warehouse, lines }) => warehouse === id && lines.some(({ item }) => isAmong(goods_id, item)))
}
/**
 * An order in another warehouse is refused with the same words as an unknown id.
 */
const ownOrder = (user: Person, sent: { cloud_store_id: string; order_id: string }) =>
  ordersOf(user, sent).find(({ id }) => String(id) === sent.order_id) ?? refuse('订单不存在')

export function listOrders(sent: Texts<OrderList['send']>, { user, origin }: Context): OrderList['reply'] {
  // `status` may name several, such as "1,2"; an empty one lets all of them through.
  const found = ordersOf(user, sent).filter(order => isAmong(sent.status, order.status) && inRange(sent, order.madeAt))
  const rows = found.map(order => ({
    order_id: order.id,
    order_sn: orderNumber(order),
    status: order.status,
    status_text: statusTexts[order.status],
    order_goods: order.lines.map(({ item, count }) => {
      const article = items.get(item)!
      return { goods_image: picture(article.picture, origin), goods_name: article.title, sku_num: count }
    }),
    cheng_dou_amount: yuan(order.beans),
    true_pay: yuan(paidFor(order)),
    reveive_info: { name: order.to.name, phone: order.to.phone, full_address: order.to.address },
    deliver_at: dateTime(order.delivery?.at),
    created_at: dateTime(order.madeAt),
  }))
  return pageOf(rows, sent.page)
}

export function fulfilOrder(sent: Texts<OrderDelivery>, user: Person) {
  const order = ownOrder(user, sent)
  // Trimmed first, so that blanks alone count as no input below.
  const value = sent.express_value.trim()
  // Stands before the writes, so an order can't be sent off twice and a refused one stays as it
  // was.
  if (order.status !== 1) refuse('订单不是待发货状态')
  if (!value) refuse('请输入物流信息')
  order.status = 2
  order.delivery = { way: sent.express_name, value, at: Date.now() }
  // Only for this way is the value a parcel number, the one that `trackOf` looks up later.
  if (sent.express_name === '快递配送') handOver('中通快递', value)
  return null
}

function trackOf(number: string) {
  const parcel = shipmentOf(number)
  // A number without a parcel gives an empty list, not a refusal.
  return { list: parcel ? stationsOf(parcel).map(({ at, text }) => ({ status: text, time: dateTime(at) })) : [] }
}

export const orderActions = {
  'cloud_store/expressInfo': (sent, { user }) => {
    const { delivery } = ownOrder(user, sent)
    if (!delivery) return { express_list: [] }
    // The other ways have no parcel number to look up, so their track is null.
    const express_track = delivery.way === '快递配送' ? trackOf(delivery.value) : null
    return { express_list: [{ express_name: delivery.way, express_vlaue: delivery.value, express_track }] }
  },
  'cloud_store/settleIndex': (sent, { user }) => {
    const settled = ordersOf(user, sent).filter(
      ({ status, paysIn }) => status === 4 && (!sent.money_type || paysIn === sent.money_type),
    )
    // The time of settlement isn't stored; it is taken as seven days after the order was made.
    const rows = settled.map(order => ({
      order_sn: orderNumber(order),
      settle_amount: yuan(earnedBy(order)),
      payee_username: `${user.mobile}（${order.paysIn === 'balance' ? '能量余额' : '澄豆'}）`,
      settle_at: dateTime(order.madeAt + 7 * day),
    }))
    // Covers all pages. Each order is rounded before the sum, so the total agrees with the rows.
    return { ...pageOf(rows, sent.page), total_amount: yuan(sum(settled, earnedBy)) }
  },
} satisfies Partial<Handlers>
