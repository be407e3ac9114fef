import type { Id } from '@/config/request'
import type { ShopId } from '../../api'
import type { Numeric, Parameter } from '../api'
import type { ServiceGroup, SkuRow, UsageRule } from '../handover'

declare module '@/config/request' {
  interface BusinessApi {
    'goods/goodsCategoryClass': { send: { shop_id: ShopId; type: CategoryType }; reply: CategoryTree }
    /** GET. The delivery methods. */
    'goods/distribution': { reply: { name: string }[] }
    'store_goods/storeDetails': { send: { goods_id: Id }; reply: StoreDetails }

    // All four are sent as JSON.
    'store_goods/goodsAdd': { send: StoreBody }
    'store_goods/update': { send: StoreBody & { sg_id: Id } }
    'goods/goodsAdd': { send: OnlineBody }
    'goods/update': { send: OnlineBody & { g_id: Id } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `title` stands before "商品" in the header. */
    'pages/business/goodsManage/publishGoods': { query: { title?: string; g_id?: Id } }
    /** `type` isn't read: `g_id` tells an edit from a new goods. */
    'pages/business/goodsManage/addGoods': { query: { type?: 1 | 2; g_id?: Id } }
  }
}

export type CategoryType = 'goods' | 'nearby'
export type CategoryTree = { id: Id; name: string; child?: { id: Id; name: string }[] | null }[]

/** 1: for review; 5: into the drafts box. */
export type SaveStatus = 1 | 5
/** Paths by the upload's key; a picture that came with the goods has its position as key. */
export type PictureMap = Record<string, string>

export interface StoreDetails {
  sg_id: Id
  sg_title: string
  /** A path or an address. */
  sg_main_figure: string
  /** JSON text of a list of paths. */
  sg_goods_img: string
  category_id: Id
  /** JSON text of a list of `ServiceGroup`. */
  sg_service_detail: string
  /** JSON text of a list of `UsageRule`. */
  sg_service_rule: string
  sg_service_remark: string | null
  sg_keywords: string | null
  sg_price: Numeric
  sg_stock: number
  /** The member price. */
  sg_business_ratio: Numeric | null
  sg_virtual_sales: number
}

export interface StoreBody {
  sg_goods_img: PictureMap
  shop_id: ShopId
  category_id: Id
  sg_title: string
  sg_description: ''
  sg_service_detail: ServiceGroup[]
  sg_service_rule: UsageRule[]
  sg_service_remark: string
  sg_price: string
  sg_stock: string
  sg_virtual_sales: 0 | 1
  /** The member price. */
  sg_platform_ratio: string
  sg_status: SaveStatus
  sg_keywords: string
  sg_main_figure: PictureMap
}

/** Keys of uploaded pictures. Until a sub-page has given its list, the host gets `{}`. */
export type PictureKeys = string[] | Record<string, never>

export interface OnlineBody {
  g_title: string
  gd_main_figure: PictureMap
  gd_goods_img: PictureMap
  /** The name of a delivery method. */
  g_distribution: string
  g_template_id: Id
  category_id: Id
  g_spec_id_arr: Id[]
  sku: SkuRow[]
  sku_goods_img: PictureKeys
  /** With specs both prices are the lowest of the SKUs, or null without any. */
  g_price: Numeric | null
  g_member_discount: Numeric | null
  g_goods_num: string
  gd_description: string
  /** Of the pictures in the description. */
  img_key: PictureKeys
  g_interests_protection: Numeric[]
  /** By position. */
  gd_attribute: Record<string, Parameter>
  g_keywords: string
  /** 0: shown on the shop's home. */
  g_index_is_show: 0 | 1
  g_virtual_sales: 0 | 1
  g_status: SaveStatus
  /** Both hold the shop's id. */
  merchant_id: ShopId
  shop_id: ShopId
}
