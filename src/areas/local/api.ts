import type { Id, PageOf } from '@/config/request'

/** The host sends amounts, ratings, distances and degrees as numbers or as texts. */
export type Decimal = string | number

/** `lan` is the longitude. */
interface Around {
  lan: Decimal
  lat: Decimal
}
/** Which shops a list or the map shows. Empty: all. */
export interface ShopFilter {
  cate_id: Id
  source: string
}
type ListQuery = Partial<Around> & { source?: string; id?: Id; name?: string }
interface ServiceQuery {
  goods_id: Id | undefined
  num: Id | undefined
}

declare module '@/config/request' {
  interface Api {
    'nearby/index': { send: Around; reply: { category: Category[] } }
    'nearby/shopList': {
      send: Around & Partial<ShopFilter> & { page?: number; page_limit?: number; keyword?: string }
      reply: PageOf<ShopRow>
    }
    'nearby/shopDetail': { send: Around & { shop_id: Id | undefined }; reply: { shop_info?: ShopInfo } | null }
    'nearby/shopDetailGoodsList': { send: { shop_id: Id | undefined; page: number }; reply: PageOf<ServiceRow> }
    'nearby/goodsDetail': { send: { id: Id | undefined }; reply: ServiceRecord }
    'nearby_order/nearByConfirmOrder': { send: ServiceQuery; reply: Confirmation }
    'nearby_order/nearByCommitOrder': {
      /** `pay_type` 0: in the shop; 1: online. */
      send: ServiceQuery & { coupon_id: Id; is_points: number; is_fubao: number; pay_type: number; phone: string }
      reply: Commit
    }
    'nearby_order/goPayBillCommitOrder': { send: { total: string; shop_id: Id | undefined }; reply: Commit }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/around/food': { query: ListQuery }
    'pages/around/class': { query: ListQuery }
    'pages/around/shopSearch': { query: Partial<Around> }
    'pages/around/mapShop': { query: Partial<Around> & { source?: string } }
    'pages/around/index': { query: { id: Id } }
    'pages/around/check': { query: { id: Id | undefined; name: string } }
    'pages/around/goodsInfo': { query: { id: Id } }
    'pages/around/confirm_order': { query: ServiceQuery }
  }
}

export interface Category {
  name: string
  image: string
  /** "epc": the experience centres; "more": all shops; anything else or empty: a category of shops. */
  path: string
  cate_id: Id
}

interface ShopBasics {
  shop_name: string
  shop_star: Decimal
  shop_address: string
  shop_lat: Decimal
  shop_lan: Decimal
}
export interface ShopRow extends ShopBasics {
  shop_id: Id
  shop_cover_image: string
  open_time: string
  /** In kilometres from the point that was asked for. */
  distance: Decimal
}
export interface ShopInfo extends ShopBasics {
  shop_images: string[]
  /** 1: the user follows the shop. */
  focus: number
  /** 1: open now. */
  is_business: number
  shop_open_time: string
  shop_tell: string
}

export interface ServiceRow {
  thumb: string
  sg_title: string
  sg_price: Decimal
}
export interface ServiceRecord {
  sg_title: string
  sg_goods_img: string[]
  sg_service_detail: { class_name: string; attribute: { name: string; num: string; price: Decimal }[] }[]
  /** HTML from the merchant. */
  sg_service_remark: string
  sg_service_rule: string[]
  /** The list price and the member price of one unit. */
  sg_price: Decimal
  vip_price: Decimal
  sg_stock: number
}

export interface ServiceCoupon {
  id: Id
  coupon_name: string
  amount: Decimal
  /** A label. */
  type: string
  /** 1: it needs a total of `satisfy_money`. */
  type_name: number
  satisfy_money: Decimal
  end_str: string
}
/** All amounts are in yuan, also those of points and lucky bags (`fubao`). */
export interface Confirmation {
  total: Decimal
  /** Left to pay, and saved, after the deductions that the host applied. */
  total_amount: Decimal
  save_amount: Decimal
  userPoints: Decimal
  userLucky: Decimal
  shop_list: {
    shop_id: Id
    shop_name: string
    shop_headimage: string
    goods_list: { title: string; thumb: string; price: Decimal; vip_price: Decimal; goods_num: Decimal }
    coupon_arr: ServiceCoupon[]
    /** Its name is empty if the host chose none. */
    coupon_shop_choose: Partial<ServiceCoupon>
    user_points_money: Decimal
    user_fubao_money: Decimal
    max_points: Decimal
    max_fubao: Decimal
  }
}
export interface Commit {
  /** `total` is the amount due. */
  data: { main_orderid: Id; total: Decimal }
}
