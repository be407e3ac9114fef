import { refundState } from '@/areas/order/refund/states'
import { imgUrl } from '@/common/pictures/address'
import { getFormatTime } from '@/common/format/dateHelper'
import { toCents, toDecimal } from '@/common/money'
import { fact, type Sheet, type SheetFact, type SheetGoods } from '../orders/sheet'
import type { Deduction, OlderRefund, OlderRefundGoods } from './api'

type Amount = string | number | undefined

const typeTexts: Record<string, string> = { 1: '仅退款', 2: '退款退货', 3: '换货' }
const stateTexts: Record<string, string> = { 1: '待审核', 2: '撤销', 3: '拒绝', 4: '同意', 5: '退款成功' }

const inYuan = (amount: Amount) => `${amount ?? 0}元`

function figuresOf(price: Amount, count: Amount = 0) {
  const cents = toCents(price)
  return [`单价：${toDecimal(cents)}元`, `共${count}件`, `合计：${toDecimal(cents * Number(count))}元`]
}

/** What differs between the older detail of an online shop's refund and that of a store's. */
export interface OlderVariant {
  address: (refund: OlderRefund) => string | undefined
  goods: (line: OlderRefundGoods, refund: OlderRefund) => Pick<SheetGoods, 'picture' | 'figures' | 'facts'>
  commission: (refund: OlderRefund) => SheetFact[]
  /** After the time of creation. */
  times: (refund: OlderRefund) => SheetFact[]
  /** The agreement masks the page, and so does its toast. */
  masks: boolean
  json: boolean
}

export const onlineVariant: OlderVariant = {
  address: refund => refund.order_info_extra?.oie_address_info,
  goods: line => ({
    picture: imgUrl(line.goods_img ?? ''),
    figures: figuresOf(line.sku_price, line.sku_num),
    facts: [
      fact('商品总价', inYuan(line.combined_money)),
      fact('运费（快递）', inYuan(line.postage)),
      fact('优惠方式、金额', inYuan(line.discount_amount)),
    ],
  }),
  commission: refund => (refund.is_share ? [fact('佣金金额', inYuan(refund.share_total_amount))] : []),
  times: ({ or_status, pay_time, delivertime }) => [
    fact('付款时间：', getFormatTime(pay_time)),
    ...(or_status === refundState.agreed
      ? [fact('发货时间：', delivertime ? getFormatTime(delivertime) : '未发货')]
      : []),
  ],
  masks: true,
  json: false,
}

export const storeVariant: OlderVariant = {
  address: () => undefined,
  goods: (line, refund) => ({
    picture: line.image ?? '',
    figures: figuresOf(line.sog_goods_price, line.num),
    facts: [
      fact('商品总价', inYuan(line.total_money)),
      fact('优惠方式、金额', inYuan(refund.order_info_extra?.so_saving_money)),
    ],
  }),
  commission: () => [],
  times: () => [],
  masks: false,
  json: true,
}

export function olderSheet(refund: OlderRefund, variant: OlderVariant): Sheet {
  const state = stateTexts[refund.or_status] ?? String(refund.or_status)
  const totalOf = (name: Deduction) =>
    inYuan(toDecimal(refund.order_goods.reduce((sum, line) => sum + toCents(line[name]), 0)))
  return {
    state: { title: typeTexts[refund.or_refund_type] ?? String(refund.or_refund_type), icon: 'i-ri-refund-2-line' },
    person: { name: refund.nickname, phone: refund.order_info_extra?.oie_phone, address: variant.address(refund) },
    blocks: [
      {
        title: '订单信息',
        aside: state,
        goods: refund.order_goods.map(line => ({ title: line.title, spec: state, ...variant.goods(line, refund) })),
        facts: variant.commission(refund),
      },
      {
        facts: [
          fact('退款金额', inYuan(refund.or_refund_money), { isHighlighted: true }),
          fact('红包', totalOf('redbag_discount_price')),
          fact('福包', totalOf('lucky_discount_price')),
          fact('积分', totalOf('points_discount_price')),
        ],
      },
      {
        title: '其他信息',
        facts: [
          fact('订单编号：', refund.or_sn),
          fact('创建时间：', getFormatTime(refund.createtime)),
          ...variant.times(refund),
        ],
      },
    ],
  }
}
