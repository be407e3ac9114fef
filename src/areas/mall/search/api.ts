import type { MallGoods } from '@/common/goods/api'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'index/hotSearch': { send: { type: Id }; reply: { hs_title: string }[] | null }
    'index/searchData': { send: { type: Id }; reply: FilterData | null }
    'index/search_list': { send: SearchRequest & { page: number }; reply: PageOf<FoundGoods | FoundShop> }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `source` 1 is the mall. */
    'pages/seach/history': { query: { source?: Id } }
    /** `selective` 2 searches even without a word. */
    'pages/seach/seach': { query: { searchtype?: Id; keyword?: string; source?: Id; cate_id?: Id; selective?: Id } }
  }
}
declare module '@/kit/storage' {
  interface Stored {
    history: string[]
  }
}
declare module '@/kit/events' {
  interface Events {
    /** The result page has stored this word. */
    'update-history': string
  }
}

export interface SearchRequest extends Partial<SearchFilter> {
  /** 1: goods of the mall; 2: shops; 3: goods of another source. */
  searchtype: 1 | 2 | 3
  keyword: string
  cate_id: Id
  selective?: Id
  order: 'recommend' | 'sales' | 'price'
  /** Empty unless the order is by price. */
  sort: 'asc' | 'desc' | ''
}
/** What isn't chosen is empty. */
export interface SearchFilter {
  type: Id
  service: Id
  /** The prices, as "50-100", "50-" or "-100". */
  section: string
}

export interface FilterOption {
  name: string
  val: Id
}
export interface PricePreset {
  name: string
  name1: string
  val_s: Id
  val_e: Id
}
export interface FilterData {
  type?: FilterOption[]
  service?: FilterOption[]
  section?: PricePreset[]
}

export interface FoundGoods extends MallGoods {
  g_id: number
  g_title: string
  /** The stock. */
  g_goods_num: number
  g_sales_sort: number
}
export interface FoundShop {
  shop_id: number
  /** 1: sells online; any other: a local shop. */
  shop_type: number
  shop_headimage: string
  shop_name: string
  shop_star: Id
  goods: { goods_id: number; thumb: string }[]
}
