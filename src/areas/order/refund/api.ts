import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** `ogdi` is the id of one goods of the order; empty: the whole order. */
    'order_operate/orderRefundView': { send: { order_id: Id; ogdi: Id; is_under: Id }; reply: RefundPrefill }
    'order_operate/orderRefundApply': {
      send: {
        or_order_id: Id
        or_order_goods_id: Id
        or_refund_type: Id
        or_refund_reason: Id
        or_content: string
        /** The pictures' addresses or keys, joined with ",". */
        img_key: string
        is_under: Id
      }
      reply: { or_id: number }
    }
    'order_operate/orderRefundApplyView': { send: { or_id: Id }; reply: RefundRecord }
    'order_operate/orderRefundDetail': { send: { or_id: Id }; reply: ReturnStep }
    'order_operate/orderRefundList': { send: { page: number }; reply: PageOf<RefundRow> }
    'order_operate/orderRefundRevoke': { send: { or_id: Id } }
    'order_operate/orderRefundGoods': { send: { or_id: Id }; reply: ReturnGoods[] | null }
    'order_operate/logisticsCode': { reply: Courier[] | null }
    /** Sent as JSON, with `or_id` in the address. */
    'order_operate/orderRefundLogistics': { send: { data: ReturnParcel[] } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/afterService/afterApply': { query: RefundedOrder & { type?: Id } }
    'pages/template/afterService/afterDetail': { query: { or_id: Id } }
    'pages/template/afterService/logistics': { query: { or_id: Id } }
    'pages/template/AftersalesService/AfterSales': { query: RefundedOrder }
    /** Who knows the order hands it on, so that the application can be changed. */
    'pages/template/AftersalesService/refundApply': { query: { or_id: Id } & Partial<RefundedOrder> }
    'pages/template/AftersalesService/inputLogistics': { query: { or_id: Id } }
    'pages/template/AftersalesService/LogisticsNumber': { query: { or_id: Id } }
  }
}
declare module '@/kit/events' {
  interface Events {
    /** A return parcel was saved. */
    update_detail: undefined
  }
}

/** What an application is about. Without `goods_id` it is the whole order. */
export type RefundedOrder = { order_id: Id; is_under: Id; goods_id?: Id }

export interface RefundGoods {
  goods_image: string
  goods_name: string
  sku_num: number
}

export interface RefundPrefill {
  goods_list?: RefundGoods[]
  or_refund_reason_list?: { key: Id; value: string }[]
  price: string
  /** How the amount is made up. */
  refund_detail: string
  phone: string
}

export interface RefundRecord {
  /** One of `refundState`. */
  or_status: number
  /** One of `refundType`. */
  refund_type: number
  /** The type as a text. */
  or_refund_type: string
  or_refund_reason: string
  or_refund_money: string
  refund_detail: string
  or_sn: string
  order_status: string
  createtime: string
  shop_name: string
  /** Why the merchant has refused. */
  status_remark: string
  /** `progress` names the steps after the application. */
  user_status_data?: { title: string; intro?: string[]; progress?: { name: string }[] }
  /** Where the goods go back to. */
  shop_address?: { name: string; phone: string; area_name: string; address: string } | null
  goods_list?: RefundGoods[]
  logistics_list?: { orl_logistics_num: string; orl_express_name: string }[]
  /** The older detail's lines under the state. */
  content?: string[]
  or_content: string
}

export interface RefundRow {
  or_id: number
  or_status: number
  or_status_text: string
  or_refund_type_text: string
  /** 1: the goods are a local shop's services. */
  or_table: number
  shop_headimg: string
  shop_name: string
  goods_num: number
  order_info: { order_goods: { goods_id: number; goods_image: string; goods_name: string }[] } | null
}

/** The older pages' record of a return that waits for its parcel. */
export interface ReturnStep {
  or_id: number
  /** The deadline for the parcel, in Unix seconds. */
  end_time?: number
  content: string[]
  order_goods: { image: string; title: string; attr_choose: string; num: number }[]
  or_refund_reason: string
  or_refund_money: string
  createtime: string
  or_sn: string
}

/** The current parcel page reads the first three fields, the older one the last two. */
export interface ReturnGoods {
  goods_id: number
  goods_name: string
  goods_image: string
  id: number
  title: string
}
export interface Courier {
  id: number
  name: string
}
export interface ReturnParcel {
  orl_refund_id: Id
  /** Joined with ",". */
  orl_goods_id: string
  goods_name: string
  orl_logistics_id: Id
  logistics_name: string
  orl_logistics_num: string
}
