/*
 * Takes shipments from request to dispatch or cancellation. `addShipment` books one as pending,
 * and while it is pending its receiver can be changed or its cancellation requested. `dispatch`
 * then makes it shipped, whereas `decideCancellation` closes a requested cancellation either way.
 * `stateOf` guards these steps by refusing a shipment in any other status than the one expected.
 */
import type { NewShipment, OutgoingList, ShipmentReceiver } from '@/areas/agent/warehouse/api'
import { isMobile } from '../../../core/fields'
import { pageOf, type Context, type Handlers, type Texts } from '../../../core/handlers'
import { checkPayPassword, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { handOver } from '../../order/logistics/shipments'
import { discontinued, fullTitle } from './articles'
import { findMovements } from './search'
import { itemOf, itemsIn, movements, ownItem, ownWarehouse, piecesIn, shipOut, stockOf, warehouseOf } from './stock'
import type { Addressee, Movement, ShipmentState } from './types'
import { shippingRecord } from './views'

function ownShipment(user: Person, id: string) {
  const found = movements.get(id)
  // A gift's id is refused like an unknown one. Without a warehouse the right side is undefined,
  // which no item's warehouse equals.
  return found?.shipment && itemOf(found).warehouse === warehouseOf(user)?.id ? found : refuse('发货单不存在')
}

/**
 * Returns the movement's own shipment object, through which callers write the new state.
 */
const stateOf = ({ shipment }: Movement, expected: ShipmentState['status'], otherwise: string) =>
  shipment?.status === expected ? shipment : refuse(otherwise)

function addressee({ receive_name, receive_tel, receive_address, receive_message = '' }: ShipmentReceiver): Addressee {
  if (!receive_name || !receive_address) refuse('请填写完整的收货信息')
  if (!isMobile(receive_tel)) refuse('手机号码格式错误')
  return { name: receive_name, phone: receive_tel, address: receive_address, message: receive_message }
}

export function addShipment(sent: Texts<NewShipment>, user: Person) {
  const item = ownItem(user, sent)
  checkPayPassword(user, sent.pay_password)
  // The stock may still hold such pieces, so the count alone wouldn't stop them.
  if (item.goods === discontinued.goods) refuse('该商品已停止发货')
  // The address is checked before `shipOut` runs, and the count inside it, so nothing is booked if
  // either is refused.
  shipOut(item, Number(sent.goods_count), addressee(sent))
  return null
}

export function listOutgoing(sent: Texts<OutgoingList['send']>, { user, origin }: Context): OutgoingList['reply'] {
  // In `receive_type`, 0 means shipments and 1 gifts, as in the records. The keyword is looked for
  // in the finished record, so a gift can be found by its receiver's nickname.
  const found = findMovements(user, sent, ['shipment', 'giftOut'], sent.receive_type).filter(one => {
    const { goods_name, receive_name, receive_tel, express_no } = shippingRecord(one, origin)
    return [goods_name, receive_name, receive_tel, express_no].some(text => text.includes(sent.keyword))
  })
  const rows = found.map(one => shippingRecord(one, origin))
  // Cancelled shipments stay in the rows, but their pieces came back. A gift has no shipment and
  // so is counted.
  const goods_count = piecesIn(found.filter(({ shipment }) => shipment?.status !== 'cancelled'))
  return { ...pageOf(rows, sent.page), goods_count }
}

/** The warehouse hands a pending shipment to a courier, or to its receiver. */
export function dispatch(movement: Movement, courier: string) {
  // Movement 1 gets ZT20501 if collected, and 78914000001 from a courier.
  const trackingNumber = courier === '自提' ? `ZT${20_500 + movement.id}` : String(78_914_000_000 + movement.id)
  // Refuses before anything is written or handed over, so a second dispatch has no effect.
  Object.assign(stateOf(movement, 'pending', '不是待发货状态'), { status: 'shipped', courier, trackingNumber })
  handOver(courier, trackingNumber)
}

/** An approved cancellation brings the pieces back; after a refused one the shipment is pending again. */
export function decideCancellation(movement: Movement, isApproved: boolean) {
  // Has to come before the return is added: its check keeps a second approval from bringing the
  // pieces back twice.
  stateOf(movement, 'cancelling', '没有待审核的撤销申请').status = isApproved ? 'cancelled' : 'pending'
  // The shipment itself still counts as gone; the return offsets it in `wentOut`.
  if (isApproved) movements.add({ kind: 'return', item: movement.item, count: movement.count, at: Date.now() })
}

export const shipmentActions = {
  'cloud_store/deliverGoodsIndex': ({ cloud_store_id }, { user }) =>
    itemsIn(ownWarehouse(user, cloud_store_id))
      .map(item => ({ id: item.id, goods_id: item.goods, title: fullTitle(item), stock_count: stockOf(item) }))
      .filter(({ stock_count }) => stock_count > 0),
  'cloud_store/shippingShow': ({ order_id }, { user, origin }) => shippingRecord(ownShipment(user, order_id), origin),
  'cloud_store/shippingUpdate': (sent, { user }) => {
    stateOf(ownShipment(user, sent.order_id), 'pending', '当前状态不能修改').to = addressee(sent)
    return null
  },
  'cloud_store/shippingCancel': ({ order_id }, { user }) => {
    // Only a request: the pieces stay out of the stock until `decideCancellation` approves it.
    stateOf(ownShipment(user, order_id), 'pending', '当前状态不能撤销').status = 'cancelling'
    return null
  },
} satisfies Partial<Handlers>
