import type { OrderFilter, ShipmentParcel } from '@/areas/merchant/orders/api'
import { Envelope, type BusinessHandlers, type Texts } from '../../../core/handlers'
import { people, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { emojiPictures } from '../../../services/cdn'
import { scannableCodes } from '../../../services/phone/cards'
import { couriers, handOver } from '../../order/logistics/shipments'
import { fulfil, isService, orderNumber, ordersWhere, shopOf, soldOrder, type OrderRecord } from '../../order/orders'
import { countedPage } from '../paging'
import { ownShop } from '../shops'
import { isWaitingService, lineId, merchantStatus, onlineDetail, onlineRow, storeDetail, storeRow } from './views'

// The stamps of an order that waits, and of one that is verified.
emojiPictures.set('business/s1.png', 'hourglass-not-done?bare').set('business/s2.png', 'check-mark-button?bare')

scannableCodes.set('service orders', () =>
  ordersWhere(isWaitingService)
    .slice(0, 6)
    .map(order => ({
      label: `Order ${order.id}: ${people.get(order.user)!.nickname} at ${shopOf(order).name}`,
      text: () => `../order/orderDetail?order_id=${order.id}`,
    })),
)

function listOf(user: Person, type: 1 | 2, { shop_id, status }: Texts<OrderFilter>) {
  const shop = ownShop(user, shop_id)
  if (shop.type !== type) refuse('店铺类型不符')
  return ordersWhere(order => order.shop === shop.id).filter(
    order => status === '6' || String(merchantStatus(order)) === status,
  )
}

function orderOfShop(user: Person, shop_id: string, order_id: string) {
  const order = soldOrder(user, order_id)
  return order.shop === ownShop(user, shop_id).id ? order : refuse('该订单不属于当前店铺')
}

function readParcel(order: OrderRecord, sent: ShipmentParcel) {
  if (sent.order_sn !== orderNumber(order)) refuse('一次只能发一个订单')
  const line = order.lines.findIndex((_, index) => lineId(order, index) === Number(sent.gl_order_goods_id))
  if (line < 0) refuse('订单中没有该商品')
  const courier = couriers.find(({ name }) => name === sent.gl_express_name) ?? refuse('请选择物流公司')
  return { line, courier: courier.name, number: sent.gl_courier_number.trim() || refuse('请填写物流单号') }
}

export const shopOrderActions = {
  'order/index': (sent, { user, origin }) =>
    countedPage(listOf(user, 1, sent), sent.page, order => onlineRow(order, origin)),
  'store_order/orderList': (sent, { user, origin }) =>
    countedPage(listOf(user, 2, sent), sent.page, order => storeRow(order, origin)),
  'order/detail': ({ shop_id, order_id }, { user, origin }) =>
    onlineDetail(orderOfShop(user, shop_id, order_id), origin),
  'store_order/orderDetail': ({ order_id }, { user, origin }) => {
    const order = soldOrder(user, order_id)
    return isService(order) ? storeDetail(order, origin) : refuse('订单不存在')
  },
  'order/verifyQrcode': ({ shop_id, order_id }, { user }) => {
    const order = orderOfShop(user, shop_id, order_id)
    if (!isWaitingService(order)) refuse(order.shippedAt ? '该订单已核销' : '该订单不能核销')
    fulfil(order)
    return new Envelope(null, { msg: '核销成功' })
  },
  'order/logisticsCompanyList': () => couriers,
  'order/ordersShipment': ({ data }, { user }) => {
    const sent: ShipmentParcel[] = JSON.parse(data)
    const order = soldOrder(user, sent[0]?.order_sn ?? refuse('请添加物流信息'))
    if (isService(order)) refuse('到店服务无需发货')
    const parcels = sent.map(parcel => readParcel(order, parcel))
    fulfil(order)
    order.parcels = parcels
    for (const { courier, number } of parcels) handOver(courier, number)
    return new Envelope(null, { msg: '发货成功' })
  },
} satisfies Partial<BusinessHandlers>
