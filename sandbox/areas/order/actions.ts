import type { Order, OrderRow } from '@/areas/order/api'
import { sum } from '../../core/rows'
import { releaseIncome } from '../wallet/pendingIncome'
import { Envelope, pageOf, type Handlers } from '../../core/handlers'
import { checkPayPassword, people, picture, type Person } from '../../core/people'
import { isDeliveredTo, parcelFreight } from '../mall/freight'
import { skuName } from '../mall/goods'
import { balanceOf, openBill, refundBill, whenPaid, yuan } from '../../core/money'
import { refuse } from '../../core/refuse'
import { regionPath } from '../../core/regions'
import { dateTime, unixTime } from '../../core/time'
import { smallestRegion } from './addresses'
import { parcelsOf } from './logistics/shipments'
import {
  allOrders,
  close,
  deadline,
  isRefundable,
  isService,
  markPaid,
  orderNumber,
  orders,
  ownOrder,
  payerText,
  payFrom,
  pieceCount,
  pointsDue,
  shopOf,
  soldOrder,
  statusText,
  toPay,
  type OrderRecord,
} from './orders'

const tabs: Record<string, (order: OrderRecord) => boolean> = {
  1: ({ status }) => status === 0,
  2: ({ status }) => status === 1,
  3: ({ status }) => status === 2,
  4: ({ status }) => status === 3,
  5: ({ status }) => status === 4,
}

function row(order: OrderRecord, origin: string): OrderRow {
  const shop = shopOf(order)
  return {
    order_id: order.id,
    summary_id: order.id,
    table: isService(order) ? 'service_order' : 'order_info',
    status: order.status,
    refund_status: order.refund,
    is_under: isService(order) ? 2 : 1,
    pay_type: order.atShop ? 3 : 1,
    source: order.source,
    shengou_id: order.application ?? 0,
    shop: { shop_id: shop.id, shop_name: shop.name, shop_headimage: picture(shop.picture, origin) },
    order_goods: order.lines.map(line => ({
      thumb: picture(line.sku.picture, origin),
      title: line.goods.title,
      attr_choose: skuName(line),
      sku_price: yuan(line.price),
      integral_price: line.sku.points,
      sku_num: line.count,
    })),
    num: pieceCount(order.lines),
    true_pay: yuan(toPay(order)),
    integral_amount: order.points,
    is_delay: order.status === 2 && !isService(order) && !order.extended ? 1 : 0,
    is_refund: isRefundable(order) ? 1 : 0,
    can_update_address: canChangeAddress(order) ? 1 : 0,
  }
}
const canChangeAddress = (order: OrderRecord) => order.status < 2 && !order.moved && !isService(order)

export function orderDetail(order: OrderRecord, origin: string): Order {
  const shop = shopOf(order)
  const couriers = new Map(parcelsOf(order).map(({ number, courier }) => [number, courier]))
  const price = (title: string, cents: number, show = false) => ({
    title,
    value: `${cents < 0 ? '-' : ''}¥${yuan(Math.abs(cents))}`,
    show,
  })
  return {
    status: order.status,
    status_text: statusText(order),
    expire_ts: unixTime(deadline(order)),
    order_id: order.id,
    summary_id: order.id,
    source: order.source,
    can_update_address: canChangeAddress(order) ? 1 : 0,
    receive_info: { name: order.to.name, phone: order.to.phone, full_address: order.to.address },
    shop: { shop_id: shop.id, shop_name: shop.name, shop_phone: people.get(shop.owner)!.mobile },
    goods_arr: order.lines.map(line => ({
      goods_id: line.goods.id,
      goods_image: picture(line.sku.picture, origin),
      goods_name: line.goods.title,
      sku_name: skuName(line),
      price: order.source === 'integral' ? `${line.sku.points}积分` : `¥${yuan(line.price)}`,
      count: line.count,
    })),
    price_arr: [
      ...(order.points ? [] : [price('商品总价', order.cash)]),
      price('运费', order.freight),
      ...(order.discount ? [price('福利券抵扣', -order.discount)] : []),
      ...(order.points ? [{ title: '积分', value: String(order.points), show: true }] : []),
      price(order.paidAt ? '实付款' : '应付款', toPay(order), true),
    ],
    detail_arr: [
      { title: '订单编号', value: orderNumber(order) },
      { title: '创建时间', value: dateTime(order.madeAt) },
      ...(order.paidAt ? [{ title: '付款时间', value: dateTime(order.paidAt) }] : []),
      ...(order.paidAt ? [{ title: '付款方式', value: payerText(order) }] : []),
      ...(order.shippedAt ? [{ title: '发货时间', value: dateTime(order.shippedAt) }] : []),
      ...(order.message ? [{ title: '买家留言', value: order.message }] : []),
    ],
    pay_info: { pay_amount: yuan(toPay(order)), integral_amount: order.points },
    cloud_store: order.fromWarehouse
      ? { name: '大理云仓', area_name: '云南省大理白族自治州', tel: people.get(3)!.mobile }
      : null,
    logistics_arr: [...couriers].map(([express_no, express_name]) => ({ express_name, express_no })),
  }
}

/** The unpaid orders that a payment covers: all of a purchase for kind "order", a single one for "order_info". */
function unpaidOrders(user: Person, kind: string, id: string) {
  const found = allOrders(user).filter(order => String(kind === 'order' ? order.main : order.id) === id)
  if (!found.length) refuse('订单不存在')
  const unpaid = found.filter(({ status }) => status === 0)
  return unpaid.length
    ? unpaid
    : refuse(found.some(({ status }) => status === 5) ? '订单已关闭' : '订单已支付，请勿重复支付')
}

whenPaid.order = (ref, bill) => {
  const user = people.get(bill.user)!
  for (const id of ref.split(',')) {
    const order = orders.get(id)!
    if (order.status !== 0) refundBill(bill, `订单${id}重复支付或已关闭，退回余额`, toPay(order))
    else if (pointsDue([order]) > balanceOf(user, 'points'))
      refundBill(bill, `订单${id}积分不足，退回余额`, toPay(order))
    else {
      payFrom(user, undefined, [order])
      markPaid(order, bill.by)
    }
  }
}

const change =
  (needs: OrderRecord['status'][], no: string, run: (order: OrderRecord) => unknown) => (id: string, user: Person) => {
    const order = ownOrder(user, id)
    if (!needs.includes(order.status)) refuse(no)
    run(order)
    return null
  }
function cancel(id: string, user: Person) {
  const order = ownOrder(user, id)
  if (order.status === 5) refuse('订单已关闭')
  if (order.status !== 0 && !(order.status === 1 && order.atShop)) refuse('订单已支付，不能取消')
  close(order)
  return null
}
const remove = change([3, 4, 5], '订单未完成，不能删除', order =>
  order.refund === 1 ? refuse('退款审核中，不能删除') : (order.hidden = true),
)
const receive = change([2], '卖家还未发货', order => {
  if (isService(order)) refuse('请到店核销')
  releaseIncome(order)
  order.status = 3
  order.receivedAt = Date.now()
})
function extend(order: OrderRecord) {
  if (order.status !== 2) refuse('卖家还未发货')
  if (order.extended) refuse('每笔订单只能延长一次')
  order.extended = true
  return '已延长收货时间'
}
const remind = change([1], '卖家已发货', () => {})

export const orderActions = {
  'order/canPayType': ({ table, order_id }, { user }) => {
    unpaidOrders(user, table, order_id)
    return { can_pay_type: ['wechat', 'alipay', 'balance', 'promotion'] }
  },
  'order/orderPay': ({ pay_type, main_orderid, table, pay_password }, { user }) => {
    const unpaid = unpaidOrders(user, table, main_orderid)
    const amount = sum(unpaid, toPay)
    if (pay_type === 'wxpay' || pay_type === 'alipay') {
      if (!amount) refuse('订单无需支付')
      if (pointsDue(unpaid) > balanceOf(user, 'points')) refuse('积分不足')
      return openBill(user, amount, 'order', unpaid.map(({ id }) => id).join(), pay_type)
    }
    if (!['balance', 'promotion', 'zero'].includes(pay_type) || (pay_type === 'zero' && amount))
      refuse('支付方式不正确')
    const isFreeService = pay_type === 'zero' && table === 'service_order' && unpaid.every(isService)
    if (!isFreeService) checkPayPassword(user, pay_password)
    payFrom(user, pay_type === 'zero' ? undefined : (pay_type as 'balance' | 'promotion'), unpaid)
    for (const order of unpaid) markPaid(order, pay_type)
    return null
  },
  'order_operate/orderList': ({ page, status }, { user, origin }) => {
    const found = pageOf(allOrders(user).filter(tabs[status] ?? (() => true)), page)
    return { ...found, data: found.data.map(order => row(order, origin)) }
  },
  'order_operate/orderDetail': ({ order_id }, { user, origin }) => orderDetail(ownOrder(user, order_id), origin),
  'order_operate/cancleOrder': ({ summary_id }, { user }) => cancel(summary_id, user),
  'order_operate/delOrder': ({ summary_id }, { user }) => remove(summary_id, user),
  'order_operate/confirmReceipt': ({ order_id }, { user }) => receive(order_id, user),
  'order_operate/extendedReceipt': ({ order_id, type }, { user }) =>
    extend(type === '1' ? soldOrder(user, order_id) : ownOrder(user, order_id)),
  'order/closeOrder': ({ order_sn }, { user }) => {
    const order = soldOrder(user, order_sn)
    if (order.status !== 0) refuse(order.status === 5 ? '订单已关闭' : '买家已付款，不能关闭')
    close(order)
    return new Envelope(null, { msg: '订单已关闭' })
  },
  'order_operate/promptDelivery': ({ order_id }, { user }) => remind(order_id, user),
  'order_operate/addressUpdate': (sent, { user }) => {
    const order = ownOrder(user, sent.order_id)
    if (order.status > 1) refuse('订单已发货，不能修改地址')
    if (order.moved) refuse('同个订单只能修改一次')
    if (!sent.receive_name || !sent.receive_phone || !sent.receive_address) refuse('请选择要修改的地址')
    const region = regionPath(smallestRegion(sent.province_id, sent.city_id, sent.district_id))
    if (order.lines.some(({ goods }) => !isDeliveredTo(goods, region[0]))) refuse('当前地址不支持配送')
    if (order.status === 0 && !order.application) order.freight = parcelFreight(order.lines, region[0])
    order.to = {
      name: sent.receive_name,
      phone: sent.receive_phone,
      address: region.join('') + sent.receive_address,
    }
    order.moved = true
    return null
  },
} satisfies Partial<Handlers>
