import type { Id } from '@/config/request'

export interface Booking {
  id: Id
  title: string
  sub_at: string
  sub_count: number
  /** 1: the caller is its anchor. */
  is_self: 0 | 1
  is_subscribe: number
  /** The text of its QR code. */
  qrcode: string
}

/** Who may watch: 0 everybody, 1 fans, 2 mutual followers, 3 who knows the password. */
export type Scope = 0 | 1 | 2 | 3

export interface ShelfGoods {
  goods_id: Id
  goods_image: string
  goods_name: string
  g_price: string
}

export interface StockedGoods extends ShelfGoods {
  /** Units in stock, and units sold. */
  g_goods_num: number
  g_sales_sort: number
}

export interface ShelfEntry {
  goods: StockedGoods
  is_top: 0 | 1
  /** 1: being explained. */
  is_giref: 0 | 1
}

export interface ImportableGoods extends StockedGoods {
  /** The anchor's reward for each `g_unit` sold, in yuan. */
  daihuo_award_amount?: string
  g_unit?: string
}
