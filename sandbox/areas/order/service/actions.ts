/*
 * Answers the detail page of an order for a service, in the nested shape of a main order with a
 * list of shops, which here has a single entry. Amounts are stored in cents and converted on the
 * way out.
 */
import type { Handlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { dateTime } from '../../../core/time'
import { isService, orderNumber, ownOrder, pieceCount, shopOf, toPay } from '../orders'

export const serviceActions = {
  'order/orderDetail': ({ order_id }, { user, origin }) => {
    const order = ownOrder(user, order_id)
    // An order for shipped goods is answered as if it didn't exist.
    if (!isService(order)) refuse('订单不存在')
    const shop = shopOf(order)
    // The reply's verify_at is read from shippedAt, so a service order without that time has not
    // been redeemed. Points and lucky bags are added up in cents before the conversion, with a
    // missing one counting as 0.
    return {
      main_order: {
        status: order.status,
        pay_type: order.atShop ? 3 : 1,
        order_sn: orderNumber(order),
        createtime: dateTime(order.madeAt),
        pay_at: dateTime(order.paidAt),
        verify_at: dateTime(order.shippedAt),
        buyer_mobile: user.mobile,
      },
      shop_list: [
        {
          shop_id: shop.id,
          shop_headimage: picture(shop.picture, origin),
          shop_name: shop.name,
          summary_id: order.id,
          num: pieceCount(order.lines),
          true_pay: yuan(toPay(order)),
          coupon_money: yuan(order.discount),
          points_money: yuan((order.pointsOff ?? 0) + (order.luckyOff ?? 0)), // there is no field for lucky bags
          order_goods: order.lines.map(({ goods, sku, count }) => ({
            goods_id: goods.id,
            thumb: picture(sku.picture, origin),
            title: goods.title,
            vip_price: yuan(sku.price),
            no_price: yuan(sku.fullPrice),
            num: count,
          })),
        },
      ],
    }
  },
} satisfies Partial<Handlers>
