/*
 * Gathers the warehouse requests into one object of handlers. Totals, goods on offer, stock rows
 * and incoming records are answered here, with counts worked out from the movements on each
 * request. Two requests serve both orders and the user's own shipments: a `status` field selects
 * the list of orders, and an `order_id` means that an order is to be fulfilled.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { sum } from '../../../core/rows'
import { catalogued, cheapest } from '../../mall/goods'
import { fullTitle } from './articles'
import { giftActions, giftRules } from './gifts'
import { fulfilOrder, listOrders, orderActions } from './orders'
import { findMovements } from './search'
import { addShipment, listOutgoing, shipmentActions } from './shipments'
import { cameIn, itemsIn, ownWarehouse, piecesIn, stockOf, wentOut } from './stock'
import { incomingRecord, stockRow } from './views'

export const warehouseActions = {
  'cloud_store/home': ({ cloud_store_id }, { user }) => {
    // Refuses a warehouse that isn't the caller's. All three sums run over the same items, so
    // `stock_count` equals `total_count` less `sales_count`.
    const own = itemsIn(ownWarehouse(user, cloud_store_id))
    return {
      total_count: sum(own, cameIn),
      stock_count: sum(own, stockOf),
      sales_count: sum(own, wentOut),
      give_intro: giftRules,
    }
  },
  'cloud_store/goodsIndex': ({ page, keyword = '' }, { origin }) => {
    // The cut to 14 comes before the keyword filter, so a search can't find later goods of the
    // first catalogue.
    const offered = [...catalogued('mall').slice(0, 14), ...catalogued('daili')]
    const rows = offered
      .filter(({ title }) => title.includes(keyword))
      .map(goods => ({
        goods_id: goods.id,
        goods_image: picture(goods.pictures[0]!, origin),
        goods_name: goods.title,
        sales_count: goods.sold,
        price: yuan(cheapest(goods).price),
      }))
    return pageOf(rows, page)
  },
  'cloud_store/depotGoodsIndex': ({ cloud_store_id, page }, { user, origin }) => {
    const rows = itemsIn(ownWarehouse(user, cloud_store_id)).map(item => stockRow(item, origin))
    return pageOf(rows, page)
  },
  'cloud_store/searchConf': ({ cloud_store_id }, { user }) => ({
    goods_list: itemsIn(ownWarehouse(user, cloud_store_id)).map(item => ({ id: item.id, title: fullTitle(item) })),
  }),
  'cloud_store/purchaseIndex': (sent, { user, origin }) => {
    // In `type`, 0 stands for purchases and 1 for gifts. A gift has no order number, so a keyword
    // that isn't empty leaves it out.
    const found = findMovements(user, sent, ['purchase', 'giftIn'], sent.type).filter(({ orderNumber = '' }) =>
      orderNumber.includes(sent.keyword),
    )
    const rows = found.map(movement => incomingRecord(movement, origin))
    // The pieces of all the records found, not just of this page.
    return { ...pageOf(rows, sent.page), goods_count: piecesIn(found) }
  },
  'cloud_store/shippingIndex': (sent, context) =>
    'status' in sent ? listOrders(sent, context) : listOutgoing(sent, context),
  'cloud_store/deliver': (sent, { user }) => ('order_id' in sent ? fulfilOrder(sent, user) : addShipment(sent, user)),
  ...shipmentActions,
  ...orderActions,
  ...giftActions,
} satisfies Partial<Handlers>
