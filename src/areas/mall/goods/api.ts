import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'goods/detail': { send: { id: Id; source: GoodsSource; live_user_id?: Id }; reply: GoodsRecord }
    'goods/coupon': { send: { coupon_id: Id; goods_id: Id } }
    /** Toggles a favourite. With `type` 1 it only adds, and takes several ids joined with ",". */
    'goods/collectGoods': { send: { goods_id: Id; type?: 1 } }
    /** `sku`: the ids of the chosen values, joined with "|". */
    'cart/store': { send: { goods_id: Id; sku: string; goods_num: Id } }
    'goods/commentHot': { send: { goods_id: Id }; reply: PageOf<Evaluation> }
    'goods/commentIndex': {
      send: { page: number; goods_id: Id; is_image: 1 | '' }
      reply: { data: Evaluation[]; image_count: number }
    }
    'goods/commentShow': { send: { id: Id }; reply: Evaluation }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `data` is the tapped list row, shown until the host has answered. */
    'pages/template/goodsDetails/goodsDetails': {
      query: GoodsQuery & { source?: string; sid?: Id; hid?: Id; lid?: Id }
      data: object
    }
    'pages/integral/goodsDetails': { query: GoodsQuery; data: object }
    'pages/cbean/goodsDetails': { query: GoodsQuery; data: object }
    /** `liveId`: the live that showed the goods; `lid`: its anchor; `hid`: its history id. */
    'pages/hbhl/goodsDetails': { query: GoodsQuery & { liveId?: Id; lid?: Id; hid?: Id } }
    /** `pinId`: the group. */
    'pages/ypjz/goodsDetails': { query: GoodsQuery & { pinId?: Id; live_user_id?: Id } }
    'pages/template/evaluate/evaluateDetail': { query: { id: Id } }
  }
}

/** `code` is the share code of the link that led here. */
type GoodsQuery = { id: Id | undefined; code?: string }

/** The sales channel: the mall, the points shop or the partners' zone. */
export type GoodsSource = 'mall' | 'integral' | 'daili'

/** Everything that a goods page shows. Amounts are strings in yuan. */
export interface GoodsRecord {
  goods: Goods
  coupon: GoodsCoupon[]
  goods_attr: { attr_name: string; attr_value: string }[]
  /** Empty for goods without specs. */
  goods_spec: SpecGroup[]
  /** Keyed by the concatenated value ids in group order, or by the goods id when there are no groups. */
  sku_list: Record<string, GoodsSku>
  shop: {
    shop_id: number
    shop_name: string
    shop_headimage: string
    shop_goods_num: number
    shop_sales_sort: number
    /** The owner's user id, for the chat. */
    shop_user_id: number
  }
  freight_list: { ftr_province_name: string; ftr_region_status: string; ftr_freight: string }[]
  /** Users who shared the goods recently. */
  order_roll: { avatar: string; nickname: string; intro: string }[]
}

export interface Goods {
  goods_id: number
  long_title: string
  /** The main picture comes first. */
  multi_images: string[]
  no_price: string
  /** The member price. */
  price: string
  /** Of points goods. */
  integral_price?: string | number
  /** Of red-packet goods: quantities to pick with one tap. */
  num_tag?: QuantityTag[]
  tag: string[]
  /** The names of the groups; `attr_title` has those of the attributes. */
  spec_title: string
  attr_title: string
  deli_place: string
  freight: string
  /** Monthly sales. */
  sales_sort: number
  freight_remark: string
  evaluate_num: number
  /** HTML, written by the merchant. */
  content: string
  is_collect: 0 | 1
  /** 1: the request carried a valid login. */
  is_login: 0 | 1
  /** 0: the user has no region yet. */
  has_final_address: 0 | 1
}

export interface QuantityTag {
  title: string
  value: number
  disable: 0 | 1
}

export interface GoodsCoupon {
  id: number
  amount: string
  coupon_name: string
  end_str: string
  is_receive: 0 | 1
}

export interface SpecGroup {
  spec_name: string
  spec_value: { id: number; attr_value: string }[]
}

/** The SKU fields that the goods page and the cart share. */
export interface Sku {
  sku_price: string
  no_sku_price: string
  sku_stock: number
  sku_thumb: string
}
export interface GoodsSku extends Sku {
  id: number
  /** The ids of its values, as JSON. */
  sku_value: string
  /** Of points goods. */
  integral_price?: string | number
}

export interface Evaluation {
  id: number
  user: { avatar: string; nickname: string }
  show_at: string
  content: string
  images: string[]
  /** Empty until the shop replies. */
  shop_reply: string
}
