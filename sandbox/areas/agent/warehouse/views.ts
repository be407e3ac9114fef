/*
 * Turns items and movements into the rows of the replies. Stock counts are worked out as a row is
 * built, and both kinds of movement record start from `movedGoods`.
 */
import type { IncomingRecord, MovedGoods, ShippingRecord, StockRow } from '@/areas/agent/warehouse/api'
import { people, picture } from '../../../core/people'
import { dateTime } from '../../../core/time'
import { givableOf, itemOf, stockOf, wentOut } from './stock'
import type { Item, Movement } from './types'

/**
 * `sales_count` includes pieces given away. `can_give_count` may be below the stock: of the 10
 * seeded tea, 6 came as a gift, which leaves 4.
 */
export const stockRow = (item: Item, origin: string): StockRow => ({
  id: item.id,
  goods_id: item.goods,
  goods_image: picture(item.picture, origin),
  goods_name: item.title,
  sku_id: item.sku,
  sku_name: item.skuName,
  stock_count: stockOf(item),
  sales_count: wentOut(item),
  can_give_count: givableOf(item),
})

function movedGoods(movement: Movement, origin: string): MovedGoods {
  const item = itemOf(movement)
  return {
    goods_image: picture(item.picture, origin),
    goods_name: item.title,
    sku_name: item.skuName,
    goods_count: movement.count,
    created_at: dateTime(movement.at),
  }
}

/**
 * A purchase has an order number and a gift has a giver; null marks the one that is missing.
 */
export const incomingRecord = (movement: Movement, origin: string): IncomingRecord => ({
  ...movedGoods(movement, origin),
  order_sn: movement.orderNumber ?? null,
  giver_info: movement.other ? { nickname: people.get(movement.other)!.nickname } : null,
})

const statusCodes = { pending: 0, shipped: 1, cancelling: 4, cancelled: 5 }

/**
 * Expects a shipment or an outgoing gift. A gift shows the nickname of the user in `other`, has no
 * phone or address, and counts as shipped.
 */
export function shippingRecord(movement: Movement, origin: string): ShippingRecord {
  const { id, shipment, other } = movement
  return {
    ...movedGoods(movement, origin),
    id,
    goods_id: itemOf(movement).goods,
    receive_type: shipment ? 0 : 1,
    receive_name: shipment?.to.name ?? people.get(other)!.nickname,
    receive_tel: shipment?.to.phone ?? '',
    receive_address: shipment?.to.address ?? '',
    receive_message: shipment?.to.message || null,
    status: statusCodes[shipment?.status ?? 'shipped'],
    express_name: shipment?.courier ?? '',
    express_no: shipment?.trackingNumber ?? '',
  }
}
