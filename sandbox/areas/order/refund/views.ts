/*
 * Turns stored refunds into the replies for the buyer's pages and the texts on the merchant's
 * card. Lines and amounts aren't kept in the refund: they are worked out from its order through
 * coverOf, the same function that payOut uses. The record and the return step share their common
 * fields through `facts`, while list rows are built on their own.
 */
import type { RefundRecord, RefundRow, ReturnStep } from '@/areas/order/refund/api'
import { yuan } from '../../../core/money'
import { people, picture } from '../../../core/people'
import { dateTime, day, unixTime } from '../../../core/time'
import { skuName } from '../../mall/goods'
import { isService, pieceCount, shopOf, statusText, type OrderLine, type OrderRecord } from '../orders'
import { awaitsParcel, coverOf, orderOf, currencyOf, type Refund } from './refunds'

export const typeText = ({ type }: Refund) => (type === 1 ? '仅退款' : '退货退款')
/**
 * Refund 2 of order 2020 becomes TK202000002.
 */
export const refundNumber = ({ id, order }: Refund) => `TK${order}${String(id).padStart(5, '0')}`
/**
 * coverOf refuses when no line matches, so the result has at least one line and callers may read
 * the first.
 */
export const linesOf = (refund: Refund) => coverOf(orderOf(refund), refund.goods).lines

/** The state in a few words, and the lines that explain it to the buyer. */
export function describeState(refund: Refund): [title: string, ...lines: string[]] {
  // Follows currencyOf, so the text names the same balance that payOut credits.
  const currency = currencyOf(orderOf(refund)) === 'promotion' ? '能量收益' : '能量余额'
  if (refund.state === 1) return ['等待商家处理', '您的申请已提交，商家将在48小时内处理。']
  if (refund.state === 2) return ['申请已撤销', '您已撤销本次申请，如有需要可以重新发起。']
  if (refund.state === 3) return ['商家已拒绝', refund.remark ?? '']
  if (refund.state === 5) return ['退款成功', `退款已于${dateTime(refund.refundedAt)}退回您的${currency}。`]
  // What is left is state 4, which the buyer sees as two steps: before and after a parcel is
  // entered.
  return awaitsParcel(refund)
    ? ['等待买家退货', '商家已同意退货，请在7天内寄回商品并填写物流单号。', '请勿使用到付，并保留好寄件凭证。']
    : ['等待商家收货', '商家收到商品并确认无误后，将为您退款。']
}

export const goodsRow = ({ goods, sku, count }: OrderLine, origin: string) => ({
  goods_id: goods.id,
  goods_image: picture(sku.picture, origin),
  goods_name: goods.title,
  sku_num: count,
})

export function amountOf(order: OrderRecord, goods?: number) {
  // `cents` already includes the freight. With 5800 cents, 800 of them freight, the goods part
  // shows 5000 and the freight part 800.
  const { cents, freight, points } = coverOf(order, goods)
  // Zero freight or points make their part 0, which the filter below drops from the text.
  const parts = [`商品¥${yuan(cents - freight)}`, freight && `运费¥${yuan(freight)}`, points && `退还${points}积分`]
  return { money: yuan(cents), detail: parts.filter(Boolean).join('，') }
}

export function returnAddress(refund: Refund) {
  // There is no address for a money-only refund, nor before the merchant has decided.
  if (refund.type !== 2 || !refund.decidedAt) return null
  // An address stored with the refund goes before the one made up from the shop, where shop 3
  // would get house number 51.
  if (refund.returnTo) return refund.returnTo
  const shop = shopOf(orderOf(refund))
  const { nickname, mobile } = people.get(shop.owner)!
  return {
    name: nickname,
    phone: mobile,
    area_name: '云南省昆明市官渡区',
    address: `春城路${shop.id * 17}号 ${shop.name}售后部`,
  }
}

/** What both generations' records have. */
const facts = (refund: Refund) => ({
  content: describeState(refund).slice(1),
  or_refund_reason: refund.reason,
  or_refund_money: amountOf(orderOf(refund), refund.goods).money,
  createtime: dateTime(refund.appliedAt),
  or_sn: refundNumber(refund),
})

export function refundRecord(refund: Refund, origin: string): RefundRecord {
  const order = orderOf(refund)
  // The first text is the title and the others are the introduction, so the order in describeState
  // matters.
  const [title, ...intro] = describeState(refund)
  // The middle step depends on the type, as only a return has goods to send back.
  const progress = ['商家审核', refund.type === 1 ? '同意退款' : '同意退货', '退款到账'].map(name => ({ name }))
  return {
    ...facts(refund),
    or_status: refund.state,
    refund_type: refund.type,
    or_refund_type: typeText(refund),
    refund_detail: amountOf(order, refund.goods).detail,
    order_status: statusText(order),
    shop_name: shopOf(order).name,
    status_remark: refund.remark ?? '',
    user_status_data: { title, intro, progress },
    shop_address: returnAddress(refund),
    goods_list: linesOf(refund).map(line => goodsRow(line, origin)),
    logistics_list: refund.parcels.map(({ courier, number }) => ({
      orl_logistics_num: number,
      orl_express_name: courier,
    })),
    or_content: refund.explanation,
  }
}

export function refundRow(refund: Refund, origin: string): RefundRow {
  const order = orderOf(refund)
  // One set of lines serves both the piece count and the goods shown, so the two agree for a
  // refund of a single goods.
  const lines = linesOf(refund)
  return {
    or_id: refund.id,
    or_status: refund.state,
    or_status_text: describeState(refund)[0],
    or_refund_type_text: typeText(refund),
    or_table: isService(order) ? 1 : 2,
    shop_headimg: picture(shopOf(order).picture, origin),
    shop_name: shopOf(order).name,
    goods_num: pieceCount(lines),
    order_info: { order_goods: lines.map(line => goodsRow(line, origin)) },
  }
}

/**
 * The deadline is sent only while a parcel is awaited. `agree` sets decidedAt together with state
 * 4, which is what the assertion relies on; the 7 days match the text in describeState.
 */
export const returnStep = (refund: Refund, origin: string): ReturnStep => ({
  ...facts(refund),
  or_id: refund.id,
  end_time: awaitsParcel(refund) ? unixTime(refund.decidedAt! + 7 * day) : undefined,
  order_goods: linesOf(refund).map(line => ({
    image: picture(line.sku.picture, origin),
    title: line.goods.title,
    attr_choose: skuName(line),
    num: line.count,
  })),
})
