import type { Toggled } from '@/common/data/toggle'
import type { MallGoods } from '@/common/goods/api'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'shop/shopIndex': { send: { shop_id: Id }; reply: ShopRecord; more: { is_login: 0 | 1 } }
    /** The page number goes into the address. */
    'shop/shopGoodsList': { send: ShopGoodsRequest & { page?: number }; reply: PageOf<MallGoods> }
    'shop/shopCategory': { send: { shop_id: Id }; reply: ShopCategory[] | null }
    'shop/shopDetails': { send: { shop_id: Id }; reply: ShopDetails }
    /** Toggles. */
    'shop/followShops': { send: { shop_id: Id } }
  }
}
declare module '@/kit/events' {
  interface Events {
    /** The user has followed a shop, or stopped following it. */
    update_focus: Toggled
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/shop/shop': { query: { id: Id } }
    /** From a category, or from the search row with the shop's name and picture. */
    'pages/template/shop/seach': { query: { shop_id: Id; cate_id?: Id; name?: string; img?: string } }
    'pages/template/set/lineShop': { query: { shop_id: Id } }
    'pages/template/shop/shopMaterial': { query: { shop_id: Id } }
  }
}

export interface ShopRecord {
  shop_info: ShopInfo
  hot_sales: HotGoods[]
}
export interface ShopInfo {
  shop_id: number
  shop_headimage: string
  /** The owner, who answers in the chat. */
  shop_user_id: number
  shop_name: string
  shop_star: Id
  shop_fans_num: number
  /** CSS backgrounds of the header and of the hot sales. */
  shop_theme: { up: string; down: string } | null
  focus: boolean
}
export interface HotGoods {
  goods_id: number
  thumb: string
}

/** 1: new and recommended; 2: all; 3: by price; 4: by sales. */
export type ShopGoodsOrder = 1 | 2 | 3 | 4
export interface ShopGoodsRequest {
  shop_id: Id
  type: ShopGoodsOrder
  sort: 'asc' | 'desc'
  cate_id?: Id
  keywords?: string
}

export interface ShopCategory {
  cate_name: string
  child: { id: number; cate_name: string }[]
}

export interface ShopDetails {
  head_image: string
  shop_name: string
  /** The user follows the shop. */
  focus: boolean
  shop_fans_num: number
  /** Three ratings, out of 5. */
  shop_description: Id
  shop_service: Id
  shop_logistics: Id
  shop_tell: string
  shop_contact_name: string
  shop_area: string
  shop_create_time: string
  /** A picture. */
  dtl_business_license: string
}
