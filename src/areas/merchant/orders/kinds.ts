/*
 * Brings the orders of online shops and of stores into one OrderSummary, so that a list can show
 * either without knowing the kind. Each OrderKind pairs its tabs with a readPage, which requests
 * one page of rows and maps them through the summary function of that kind. The status numbers
 * mean different things in the two kinds, so each has its own texts.
 */
import { request } from '@/config/request'
import { mapRows, type CountedReply } from '../paging'
import type { OnlineOrderRow, OrderFilter, StoreOrderRow } from './api'

/** An order of either kind of shop, as its card shows it. */
export interface OrderSummary {
  id: string | number
  number: string
  status: string
  isHighlighted: boolean
  /** Empty: the shop's picture stands in. */
  picture: string
  count: number
  total: string
  isGiveaway?: boolean
  commission?: string
  offer?: 'delivered' | 'logistics'
  /** For the kind's detail page. */
  query: { order_id: string | number; order_sn?: string; source?: 'list' }
}

export interface OrderKind {
  /** The `status` that each tab sends, by its title. */
  tabs: Record<string, number>
  readPage: (filter: OrderFilter) => Promise<CountedReply<OrderSummary>>
}

/**
 * The status is the index into texts; one outside them shows as its number, so 9 gives '9'.
 */
const describeStatus = (status: number, texts: string[]) => ({
  status: texts[status] ?? String(status),
  isHighlighted: [2, 4].includes(status),
})

/**
 * Statuses without an entry, such as 0 and 5, give undefined and so no offer.
 */
const offers: Record<string, OrderSummary['offer']> = { 1: 'delivered', 2: 'logistics', 3: 'logistics', 4: 'logistics' }
const describeOnline = (status: number) => ({
  ...describeStatus(status, ['待支付', '待发货', '已发货', '待评价', '已完成', '已关闭']),
  offer: offers[status],
})
/**
 * Can be patched over a listed row to make it read 已发货, with the offer going from 'delivered' to
 * 'logistics'.
 */
export const shipped = describeOnline(2)

export const onlineSummary = (row: OnlineOrderRow): OrderSummary => ({
  id: row.order_id,
  number: row.order_sn,
  ...describeOnline(row.status),
  picture: row.order_image,
  count: row.goods_count || 1,
  total: row.pay_amount,
  isGiveaway: row.source === 'free_goods',
  commission: row.is_share ? row.share_amount : undefined,
  query: { order_id: row.order_id, order_sn: row.order_sn },
})

/**
 * Picture and count come from the first goods entry; an order without goods gets '' and 1.
 * Statuses 0 and 2 share the text 待支付.
 */
export const storeSummary = (row: StoreOrderRow): OrderSummary => ({
  id: row.so_id,
  number: row.so_order_sn,
  ...describeStatus(row.so_status, ['待支付', '待消费', '待支付', '待评价', '已完成', '已关闭']),
  picture: row.order_goods?.[0]?.thumb ?? '',
  count: row.order_goods?.[0]?.sog_goods_num ?? 1,
  total: `${row.so_true_pay}元`,
  query: { order_id: row.so_id, source: 'list' },
})

export const onlineOrders: OrderKind = {
  tabs: { 全部: 6, 待发货: 1, 已发货: 2, 已完成: 4, 已关闭: 5, 待支付: 0, 待评价: 3 },
  readPage: async filter =>
    mapRows(await request('order/index', filter, { isBusiness: 1, isReturn: 1 }), onlineSummary),
}

/**
 * The order of the keys matters, since the list finds the status by the tab's position: tab 3 here
 * is 待消费 and sends 1, while for an online shop tab 1 sends 1.
 */
export const storeOrders: OrderKind = {
  tabs: { 全部: 6, 已完成: 4, 待支付: 2, 待消费: 1, 待评价: 3 },
  readPage: async filter =>
    mapRows(await request('store_order/orderList', filter, { isBusiness: 1, isReturn: 1 }), storeSummary),
}
