import type { Id } from '@/config/request'
import type { CountedPage, ShopId, ShopType } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'order/refundIndex': { send: { page: number; shop_id: ShopId }; reply: CountedPage<ShopRefundRow> }
    'order/refundDetail': { send: { shop_id: ShopId; or_id: Id }; reply: ShopRefund }
    'order/refusedOrder': { send: Decision }
    /** Agrees to a refund without a return, and pays it. */
    'order/okRefund': { send: Decision }
    /** In state 1 it lets the goods come back, to `shop_address_id`; in state 4 it pays. */
    'order/delayRefund': { send: Decision }
    'order/orderDetails': { send: { or_id: Id }; reply: OlderRefund }
    'order/orderRefundApplyView': { send: { or_id: Id }; reply: RefundApplication }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/after/afterOrder': { query: { shopId?: ShopId } }
    'pages/business/after/afterDetail': { query: { shopId?: ShopId; oid: Id } }
    'pages/business/order/afterOrderDetail': { query: { order_id: Id; order_sn: string } }
    'pages/business/order/afterOrderDetailoffline': { query: { order_id: Id; order_sn: string } }
    'pages/business/order/applicationReason': { query: { id: Id; order_sn: string; or_refund_type: Id } }
  }
}
declare module '@/kit/events' {
  interface Events {
    /** The merchant has agreed on the application page. `suc`: the goods have yet to come back. */
    succ: { suc: boolean }
    /** The merchant's app has read this refund. */
    refundChanged: ShopRefund
  }
}

/** The older pages name the shop by its type, the others by its id. */
export interface Decision {
  or_sn: string
  shop_id?: ShopId
  shop_type?: ShopType
  shop_address_id?: Id
  /** Why the merchant refuses. */
  remark?: string
}

export interface RefundStage {
  /** 1 applied, 2 revoked, 3 refused, 4 agreed, 5 refunded. */
  or_status: number
  /** 1 money only, 2 return and refund, 3 exchange. */
  or_refund_type: number
}

export interface NamedValue {
  name: string
  value: string
}

interface RefundBase extends RefundStage {
  or_id: Id
  or_status_text: string
  /** The deadline of the merchant's review, in Unix seconds. */
  audit_end_ts: number
  goods_list: { goods_image: string; goods_name: string; sku_num: number; sku_price: Id }[]
  detail_arr: NamedValue[]
}

export interface ShopRefundRow extends RefundBase {
  or_refund_type_text: string
  /** Date and time. */
  created_at: string
  user: { avatar: string; nickname: string } | null
}

export interface ShopRefund extends RefundBase {
  or_sn: string
  refund_at: string
  info_arr: NamedValue[]
  or_multi_images: string[] | null
  /** The buyer's return parcels. */
  logistics_list: { orl_logistics_num: string }[] | null
  shop_address: { phone: string } | null
}

export type Deduction = `${'lucky' | 'points' | 'redbag'}_discount_price`

/** A line has the fields of an online shop's goods or those of a store's. */
export interface OlderRefundGoods extends Record<Deduction, Id> {
  title: string
  /** A path on the CDN. */
  goods_img?: string
  sku_price?: Id
  sku_num?: number
  combined_money?: Id
  postage?: Id
  discount_amount?: Id

  image?: string
  sog_goods_price?: Id
  num?: number
  total_money?: Id
}

/** Times are in Unix seconds. */
export interface OlderRefund extends RefundStage {
  or_sn: string
  or_refund_money: Id
  nickname: string
  order_info_extra: { oie_phone?: string; oie_address_info?: string; so_saving_money?: Id } | null
  order_goods: OlderRefundGoods[]
  /** 0: no commission is paid on the order. */
  is_share?: number
  share_total_amount?: Id
  createtime: number
  pay_time: number
  /** 0: not shipped. */
  delivertime: number
}

export interface RefundApplication {
  /** In words. */
  or_refund_type: string
  or_refund_reason: string
  or_refund_money: Id
  phone: string
  or_content: string
  /** Paths on the CDN. */
  or_multi_images: string[] | null
}
