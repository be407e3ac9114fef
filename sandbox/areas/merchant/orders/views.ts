import type { OnlineOrderDetail, OnlineOrderRow, StoreOrderDetail, StoreOrderRow } from '@/areas/merchant/orders/api'
import { yuan } from '../../../core/money'
import { people, picture } from '../../../core/people'
import { dateTime } from '../../../core/time'
import { orderDetail } from '../../order/actions'
import { isService, orderNumber, payerText, pieceCount, toPay, type OrderRecord } from '../../order/orders'

export const isWaitingService = (order: OrderRecord) => isService(order) && [1, 2].includes(order.status)

/** For the merchant a waiting service has status 1 when it is paid, and 2 when it is to be paid in the store. */
export const merchantStatus = (order: OrderRecord) => (isWaitingService(order) ? (order.atShop ? 2 : 1) : order.status)

export const lineId = (order: OrderRecord, index: number) => order.id * 100 + index

export const onlineRow = (order: OrderRecord, origin: string): OnlineOrderRow => ({
  order_id: order.id,
  order_sn: orderNumber(order),
  order_image: picture(order.lines[0]!.sku.picture, origin),
  source: order.source,
  status: order.status,
  goods_count: pieceCount(order.lines),
  pay_amount: yuan(toPay(order)),
  is_share: order.commission ? 1 : 0,
  share_amount: yuan(order.commission ?? 0),
})

export const storeRow = (order: OrderRecord, origin: string): StoreOrderRow => ({
  so_id: order.id,
  so_order_sn: orderNumber(order),
  so_status: merchantStatus(order),
  so_true_pay: yuan(toPay(order)),
  order_goods: order.isBill
    ? null
    : order.lines.map(({ sku, count }) => ({ thumb: picture(sku.picture, origin), sog_goods_num: count })),
})

const statusTexts = ['等待买家付款', '买家已付款', '等待买家收货', '等待买家评价', '交易已完成', '交易关闭']

/** The buyer's detail, in the merchant's words. */
export function onlineDetail(order: OrderRecord, origin: string): OnlineOrderDetail {
  const { receive_info, goods_arr, price_arr, detail_arr } = orderDetail(order, origin)
  const commission = order.commission ? [{ title: '佣金', value: `¥${yuan(order.commission)}`, show: false }] : []
  return {
    order_id: order.id,
    order_sn: orderNumber(order),
    status: order.status,
    status_text: order.refund === 1 ? '买家申请退款' : statusTexts[order.status]!,
    receive_info,
    goods_arr: goods_arr.map((line, index) => ({
      ...line,
      id: lineId(order, index),
      price_amount: `¥${yuan(order.lines[index]!.price * line.count)}`,
    })),
    price_arr: [...commission, ...price_arr],
    detail_arr,
  }
}

export const storeDetail = (order: OrderRecord, origin: string): StoreOrderDetail => ({
  main_order: {
    buyer_mobile: people.get(order.user)!.mobile,
    order_sn: orderNumber(order),
    pay_type_text: order.atShop ? '到店支付' : payerText(order) || '未支付',
    pay_at: dateTime(order.paidAt),
    verify_at: dateTime(order.shippedAt),
    status: merchantStatus(order),
  },
  shop_list: [
    {
      order_goods: order.lines.map(({ goods, sku, price, count }) => ({
        thumb: picture(sku.picture, origin),
        title: goods.title,
        price: yuan(price),
        num: count,
      })),
      goods_total: yuan(order.cash),
      points_money: yuan(order.pointsOff ?? 0),
      vip_money: yuan(0),
      coupon_money: yuan(order.discount),
      redbag_money: yuan(0),
      lucky_money: yuan(order.luckyOff ?? 0),
      true_pay: yuan(toPay(order)),
    },
  ],
})
