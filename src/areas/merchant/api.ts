import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface BusinessApi {
    /** Without an id: the merchant's last selected shop, if any. The host sends an empty record as `[]`. */
    'shop/home': { send: { shop_id?: ShopId }; reply: { home_info?: Partial<ShopHome> | null } }
    'shop/index': { reply: Record<'online_list' | 'offline_list' | 'other_list', ShopRow[]> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/shop/result': { query: { shopId: ShopId } }
  }
}

export type ShopId = string | number
/** 1: online shop; 2: store. */
export type ShopType = 1 | 2
/** 0: under review; 1: approved; 2: failed. */
export type AuditStatus = 0 | 1 | 2

export interface ShopHome {
  info: {
    shop_id: ShopId
    shop_type: ShopType
    /** 3: open for business. */
    shop_status: number
    shop_name: string
    dtl_headimage: string
    /** The owner's. */
    user_nickname: string
  }
  wallet?: { balance: string }
  stat?: Record<`${'today' | 'yesterday'}_${'amount' | 'visit_count' | 'order_count'}`, string | number>
}

export interface ShopRow {
  shop_id: ShopId
  shop_name: string
  dtl_headimage: string
  audit_status: AuditStatus
  dtl_contact_name: string
}

/** One page of rows, as most lists of the back office come: with a `total`, but without a last page. */
export interface CountedPage<Row> extends Omit<PageOf<Row>, 'last_page'> {
  last_page?: number
  pages_count?: number
}
