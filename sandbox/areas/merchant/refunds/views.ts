import type { OlderRefund, RefundApplication, ShopRefund, ShopRefundRow } from '@/areas/merchant/refunds/api'
import { yuan } from '../../../core/money'
import { people, picture, profileOf } from '../../../core/people'
import { dateTime, day, unixTime } from '../../../core/time'
import { isService, orderNumber, type OrderLine } from '../../order/orders'
import { orderOf, type Refund } from '../../order/refund/refunds'
import { amountOf, goodsRow, linesOf, refundNumber, returnAddress, typeText } from '../../order/refund/views'

const stateTexts = { 1: '待审核', 2: '买家已撤销', 3: '已拒绝', 4: '已同意', 5: '退款成功' }
const moneyOf = (refund: Refund) => amountOf(orderOf(refund), refund.goods).money
const buyerOf = (refund: Refund) => people.get(orderOf(refund).user)!
const worth = ({ price, count }: OrderLine) => yuan(price * count)

/** Leaves out the empty ones. */
const namedValues = (lines: Record<string, string | undefined>) =>
  Object.entries(lines).flatMap(([name, value]) => (value ? [{ name, value }] : []))

const common = (refund: Refund, origin: string) => ({
  or_id: refund.id,
  or_status: refund.state,
  or_status_text: stateTexts[refund.state],
  or_refund_type: refund.type,
  audit_end_ts: unixTime(refund.appliedAt + 2 * day),
  // The list adds the prices up as what was received: it all stands with the first goods.
  goods_list: linesOf(refund).map((line, index) => ({
    ...goodsRow(line, origin),
    sku_price: index ? yuan(0) : moneyOf(refund),
  })),
})

export const refundRow = (refund: Refund, origin: string): ShopRefundRow => ({
  ...common(refund, origin),
  or_refund_type_text: typeText(refund),
  created_at: dateTime(refund.appliedAt),
  user: profileOf(buyerOf(refund), origin),
  detail_arr: namedValues({ 退款原因: refund.reason, 退款编号: refundNumber(refund) }),
})

export const refundDetail = (refund: Refund, origin: string): ShopRefund => ({
  ...common(refund, origin),
  or_sn: refundNumber(refund),
  refund_at: dateTime(refund.refundedAt),
  info_arr: namedValues({
    退款类型: typeText(refund),
    退款金额: `¥${moneyOf(refund)}`,
    退款原因: refund.reason,
    退款说明: refund.explanation,
    拒绝原因: refund.remark,
  }),
  or_multi_images: refund.pictures.map(path => picture(path, origin)),
  detail_arr: namedValues({
    买家: buyerOf(refund).nickname,
    订单编号: orderNumber(orderOf(refund)),
    退款编号: refundNumber(refund),
    申请时间: dateTime(refund.appliedAt),
  }),
  logistics_list: refund.parcels.map(({ number }) => ({ orl_logistics_num: number })),
  shop_address: returnAddress(refund),
})

export function olderRefund(refund: Refund, origin: string): OlderRefund {
  const order = orderOf(refund)
  const goodsOf = (line: OrderLine, index: number) => {
    // What belongs to the whole order stands with its first goods.
    const once = (cents = 0) => yuan(index ? 0 : cents)
    const [price, total] = [yuan(line.price), worth(line)]
    return {
      title: line.goods.title,
      lucky_discount_price: once(order.luckyOff),
      points_discount_price: once(order.pointsOff),
      redbag_discount_price: yuan(0),
      ...(isService(order)
        ? { image: picture(line.sku.picture, origin), sog_goods_price: price, num: line.count, total_money: total }
        : {
            goods_img: line.sku.picture,
            sku_price: price,
            sku_num: line.count,
            combined_money: total,
            postage: once(order.freight),
            discount_amount: once(order.discount),
          }),
    }
  }
  return {
    or_status: refund.state,
    or_refund_type: refund.type,
    or_sn: refundNumber(refund),
    or_refund_money: moneyOf(refund),
    nickname: buyerOf(refund).nickname,
    order_info_extra: {
      oie_phone: order.to.phone,
      oie_address_info: order.to.address,
      so_saving_money: yuan(order.discount),
    },
    order_goods: linesOf(refund).map(goodsOf),
    is_share: order.commission ? 1 : 0,
    share_total_amount: yuan(order.commission ?? 0),
    createtime: unixTime(order.madeAt),
    pay_time: unixTime(order.paidAt),
    delivertime: unixTime(order.shippedAt),
  }
}

export const application = (refund: Refund): RefundApplication => ({
  or_refund_type: typeText(refund),
  or_refund_reason: refund.reason,
  or_refund_money: moneyOf(refund),
  phone: orderOf(refund).to.phone,
  or_content: refund.explanation,
  or_multi_images: refund.pictures,
})
