// @unocss-include: this file contains icon class names
import { openBackOffice } from '@/areas/merchant/entry'
import { modal } from '@/kit/dialogs'
import { openPage, type Query } from '@/kit/pages'
import { isText, listOf } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { Route } from '@/routes'
import { me } from './me'

export interface Entry {
  title: string
  icon: string
  jump: Route | (() => unknown)
  query?: Query
  count?: number
}
export const openEntry = ({ jump, query }: Entry) => (typeof jump === 'string' ? openPage(jump, query) : jump())

const openCommunity = () =>
  me.record?.is_social_group === 0
    ? modal({ title: '提示', content: '您还未加入澄岫社群，请联系客服', cancel: false })
    : openPage('pages/rereda/index')

/** Keyed by the name under which the host can hide each entry. */
const management: Record<string, Entry> = {
  account_book: {
    title: '我的账本',
    icon: 'i-ri-book-2-line text-gold',
    jump: 'pages/template/statistics/statistics',
  },
  share_stat: { title: '我的社群', icon: 'i-ri-team-line text-gold', jump: 'pages/cbean/cbeanNew/index' },
  cloud_store: { title: '我的云仓', icon: 'i-ri-home-smile-2-line text-gold', jump: 'pages/house/index' },
  partner_apply: { title: '业务合伙人申请', icon: 'i-ri-user-add-line text-gold', jump: 'pages/tools/partner/list' },
}
const tools: Record<string, Entry> = {
  shop: { title: '我的店铺', icon: 'i-ri-store-3-line', jump: openBackOffice },
  setting: { title: '个人设置', icon: 'i-ri-settings-4-line', jump: 'pages/template/set/set' },
  social_group: { title: '澄岫社群', icon: 'i-ri-group-2-line', jump: openCommunity },
  book: { title: '阅读', icon: 'i-ri-book-open-line', jump: 'pages/book/index' },
  activity: { title: '社群活动', icon: 'i-ri-flag-2-line', jump: 'pages/spread/enter' },
  address: { title: '地址管理', icon: 'i-ri-map-pin-2-line', jump: 'pages/template/address/address' },
  sdxy: { title: '研学中心', icon: 'i-ri-graduation-cap-line', jump: 'pages/template/school/school' },
  coupon: { title: '福利券', icon: 'i-ri-coupon-3-line', jump: 'pages/template/fuli/coupon' },
  base_shop: { title: '联盟商家', icon: 'i-ri-store-2-line', jump: 'pages/around/station' },
  dlzq: { title: '合伙人专区', icon: 'i-ri-vip-crown-2-line', jump: 'pages/cbean/goodsList' },
  search_tool: { title: '查询工具', icon: 'i-ri-search-eye-line', jump: 'pages/around/category' },
  contract: { title: '合同', icon: 'i-ri-quill-pen-line', jump: 'pages/tools/contract/contractList' },
  feedback: { title: '意见反馈', icon: 'i-ri-feedback-line', jump: 'pages/feedback/enter' },
  contact: { title: '联系我们', icon: 'i-ri-customer-service-2-line', jump: 'pages/template/contact/contact' },
  download: { title: '下载APP', icon: 'i-ri-download-cloud-2-line', jump: 'pages/template/download/download' },
  goods_stock_stat: {
    title: '库存管理',
    icon: 'i-ri-stack-line',
    jump: 'pages/template/statistics/goods/stock',
  },
}

/** Leaves out the entries that the host hides. Until it has answered, the stored list applies. */
function visibleEntries(entries: Record<string, Entry>, own: Record<string, Partial<Entry> | false>) {
  const hidden = me.record?.permission?.disable_rules ?? storage.get('disableRules', listOf(isText)) ?? []
  return Object.entries(entries).flatMap(([key, entry]) =>
    hidden.includes(key) || own[key] === false ? [] : [{ ...entry, ...own[key] }],
  )
}

export function myManagement(): Entry[] {
  const hid = me.record?.cloud_store_id ?? 0
  return visibleEntries(management, { cloud_store: hid > 0 && { query: { hid } } })
}
export function myTools(): Entry[] {
  const { is_contract, contract_audit_count } = me.record ?? {}
  return visibleEntries(tools, { contract: is_contract === 1 && { count: contract_audit_count } })
}

export function myOrders(): Entry[] {
  const { no_payment_count, no_shipped_count, no_receiving_count } = me.record?.user_order_count ?? {}
  const list = 'pages/order/order_list'
  return [
    { title: '全部订单', icon: 'i-ri-file-list-3-line', jump: list },
    { title: '待付款', icon: 'i-ri-wallet-3-line', jump: list, query: { status: 1 }, count: no_payment_count },
    { title: '待发货', icon: 'i-ri-archive-line', jump: list, query: { status: 2 }, count: no_shipped_count },
    { title: '待收货', icon: 'i-ri-truck-line', jump: list, query: { status: 3 }, count: no_receiving_count },
    { title: '退款售后', icon: 'i-ri-refund-2-line', jump: 'pages/template/afterService/refundList' },
  ]
}
