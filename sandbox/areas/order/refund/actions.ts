/*
 * Serves the buyer's side of refunds: the preview of what comes back, the application, its list
 * and details, revoking, and the parcels sent back. Refunds are looked up among the user's own, so
 * a foreign id is refused like an unknown one. The handlers turn request texts into checked
 * values, the functions in refunds change the state, and those in views shape the replies.
 */
import type { ReturnParcel } from '@/areas/order/refund/api'
import { pageOf, type Handlers } from '../../../core/handlers'
import { refuse } from '../../../core/refuse'
import { uploadedPath } from '../../app/uploads'
import { couriers } from '../logistics/shipments'
import { isService, ownOrder, type OrderRecord } from '../orders'
import './banner'
import { addParcels, apply, checkRefundable, coverOf, ownRefund, refundsOf, revoke, type Refund } from './refunds'
import { amountOf, goodsRow, linesOf, refundRecord, refundRow, returnStep } from './views'

/** A reason's key is its place from 1, which is what the older form sends. */
const reasonsFor = (order: OrderRecord) =>
  isService(order)
    ? ['付款金额错误', '未到店消费', '付错商家', '商家不接待', '消费不满意', '其他']
    : ['多拍/错拍/不想要', '未按承诺时间发货', '快递无跟踪记录', '缺货', '其他']
/**
 * Ids are compared with ===, so a sent "12" must become 12. Empty text becomes undefined, which
 * coverOf takes as the whole order, while Number('') would give 0 and match no such meaning.
 */
const goodsId = (sent: string) => (sent ? Number(sent) : undefined)

function readParcel(refund: Refund, sent: ReturnParcel) {
  // "7,,9" gives [7, 9]; without the filter the empty piece would turn into goods 0.
  const goods = sent.orl_goods_id.split(',').filter(Boolean).map(Number)
  const refunded = linesOf(refund).map(line => line.goods.id)
  // `every` is true for an empty list, so the length needs its own check.
  if (!goods.length || !goods.every(id => refunded.includes(id))) refuse('请选择商品')
  const courier = couriers.find(({ id }) => id === Number(sent.orl_logistics_id)) ?? refuse('请选择物流公司')
  return { goods, courier: courier.name, number: sent.orl_logistics_num.trim() || refuse('请填写物流单号') }
}

export const refundActions = {
  'order_operate/orderRefundView': ({ order_id, ogdi }, { user, origin }) => {
    const order = ownOrder(user, order_id)
    checkRefundable(order)
    const { money, detail } = amountOf(order, goodsId(ogdi))
    return {
      goods_list: coverOf(order, goodsId(ogdi)).lines.map(line => goodsRow(line, origin)),
      or_refund_reason_list: reasonsFor(order).map((value, index) => ({ key: index + 1, value })),
      price: money,
      refund_detail: detail,
      phone: order.to.phone,
    }
  },
  'order_operate/orderRefundApply': (sent, { user }) => {
    const order = ownOrder(user, sent.or_order_id)
    // Splitting empty text would give one empty entry instead of no pictures.
    const pictures = sent.img_key ? sent.img_key.split(',') : []
    // Reason keys count from 1: key 1 reads index 0, while key 0 or one past the end finds nothing
    // and is refused.
    const refund = apply(order, {
      goods: goodsId(sent.or_order_goods_id),
      type: ([1, 2] as const).find(type => type === Number(sent.or_refund_type)) ?? refuse('请选择退款类型'),
      reason: reasonsFor(order)[Number(sent.or_refund_reason) - 1] ?? refuse('请选择退款原因'),
      explanation: sent.or_content || refuse('请填写退款说明'),
      pictures: pictures.map(entry => (/^https?:/.test(entry) ? entry : uploadedPath(entry, user))),
    })
    return { or_id: refund.id }
  },
  'order_operate/orderRefundApplyView': ({ or_id }, { user, origin }) => refundRecord(ownRefund(user, or_id), origin),
  'order_operate/orderRefundDetail': ({ or_id }, { user, origin }) => returnStep(ownRefund(user, or_id), origin),
  'order_operate/orderRefundList': ({ page }, { user, origin }) => {
    const found = pageOf(refundsOf(user), page)
    return { ...found, data: found.data.map(refund => refundRow(refund, origin)) }
  },
  'order_operate/orderRefundRevoke': ({ or_id }, { user }) => {
    revoke(ownRefund(user, or_id))
    return null
  },
  'order_operate/orderRefundGoods': ({ or_id }, { user, origin }) =>
    linesOf(ownRefund(user, or_id)).map(line => ({
      ...goodsRow(line, origin),
      id: line.goods.id,
      title: line.goods.title,
    })),
  'order_operate/orderRefundLogistics': ({ data }, { user }) => {
    const parcels: ReturnParcel[] = JSON.parse(data)
    // The first parcel names the refund for the whole batch. An empty batch leaves the id
    // undefined, which matches no refund and is refused.
    const refund = ownRefund(user, parcels[0]?.orl_refund_id)
    // The parcels are all read before addParcels runs, so one bad entry stops the batch before
    // anything is stored.
    addParcels(
      refund,
      parcels.map(parcel => readParcel(refund, parcel)),
    )
    return null
  },
} satisfies Partial<Handlers>
