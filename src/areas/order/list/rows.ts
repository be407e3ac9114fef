import type { OrderRow } from '../api'

/** Each tab's name and empty text. A tab's index is also the host's `status` filter. */
export const tabTexts = [
  ['全部', '还没有订单，去逛逛吧'],
  ['待付款', '没有待付款的订单'],
  ['待发货', '没有待发货的订单'],
  ['待收货', '没有在路上的订单'],
  ['待评价', '没有待评价的订单'],
  ['已评价', '没有评价过的订单'],
] as const

const labels = ['待付款', '已付款', '卖家已发货', '待评论', '已完成', '交易关闭'] as const
export type Label = (typeof labels)[number] | '退款中' | '待验证' | '已删除'

/** Orders of goods and of services lie in two tables of the host, and each counts its ids by itself. */
export const keyOf = ({ table, order_id }: OrderRow) => `${table} ${order_id}`

export const isPosted = ({ is_under }: OrderRow) => is_under === 1
export const isForPoints = ({ source }: OrderRow) => source === 'integral'
const inReview = ({ refund_status }: OrderRow) => refund_status === 1

type Progress = Record<'status' | 'pay_type', number>
/** Placed, and to be paid when it is used in the shop. */
export const isDueInShop = ({ status, pay_type }: Progress) => status === 1 && pay_type === 3
/** The merchant has yet to scan the code of this service order. */
export const awaitsVerification = (order: Progress) => order.status === 2 || isDueInShop(order)

export function labelOf(order: OrderRow): Label {
  if (inReview(order)) return '退款中'
  const isShipped = isPosted(order) && order.status === 2
  return !isShipped && awaitsVerification(order) ? '待验证' : (labels[order.status] ?? '已删除')
}

/** A row's buttons, from left to right. At most one that is shown is `main`: the buyer's next step. */
export const buttons = [
  { does: 'application', text: '申购信息', opens: true, icon: true, when: ({ source }) => source === 'shengou' },
  { does: 'move', text: '修改地址', opens: true, when: order => order.can_update_address === 1 && order.status < 2 },
  { does: 'cancel', text: '取消订单', when: ({ status }) => status === 0 },
  { does: 'extend', text: '延长收货', when: ({ is_delay }) => is_delay !== 0 },
  { does: 'remove', text: '删除订单', when: order => order.status >= 3 && !inReview(order) },
  { does: 'track', text: '查看物流', opens: true, when: order => isPosted(order) && [2, 3, 4].includes(order.status) },
  {
    does: 'refund',
    text: '申请退款',
    opens: true,
    when: order => order.is_refund === 1 && order.source !== 'cloud_store_out',
  },
  { does: 'pay', text: '付款', main: true, when: ({ status }) => status === 0 },
  { does: 'receive', text: '确认收货', main: true, when: order => isPosted(order) && order.status === 2 },
  { does: 'remind', text: '催发货', when: order => isPosted(order) && order.status === 1 },
  { does: 'review', text: '评价', opens: true, main: true, when: ({ status }) => status === 3 },
  {
    does: 'showCode',
    text: '验证会员二维码',
    main: true,
    opens: true,
    when: order => !isPosted(order) && [1, 2].includes(order.status) && ![1, 2].includes(order.refund_status),
  },
] as const satisfies {
  does: string
  text: string
  icon?: true
  main?: true
  /** It only opens a page. */
  opens?: true
  when: (order: OrderRow) => boolean
}[]

export type OrderAction = (typeof buttons)[number]['does']
