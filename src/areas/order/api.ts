import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'order/confirmShow': { send: PreviewRequest; reply: Preview }
    'order/confirmSubmit': {
      send: {
        order_key: string
        share_code?: Id
        messages: { shop_id: number; message: string }[]
        live_history_id: string
      }
      reply: { orderInfo_ids: number[]; main_orderid: number; total: string; order_sn: string }
    }
    'order/canPayType': { send: { table: string; order_id: Id }; reply: { can_pay_type: AllowedPayType[] } }
    'order/orderPay': {
      send: { pay_type: OrderPayType; method: 'app'; main_orderid: Id; table: string; pay_password?: string }
      /** For WeChat Pay and Alipay: the order string to pass to the provider. */
      reply: string | null
    }
    'order_operate/orderList': { send: { page: number; status: Id }; reply: PageOf<OrderRow> }
    'order_operate/orderDetail': { send: { order_id: Id }; reply: Order }
    'order_operate/cancleOrder': { send: { summary_id: Id } }
    'order_operate/delOrder': { send: { summary_id: Id } }
    'order_operate/confirmReceipt': { send: { order_id: Id } }
    /** The merchant sends `type` 1, and gets a text to show. */
    'order_operate/extendedReceipt': { send: { order_id: Id; type?: 1 }; reply: string | null }
    'order_operate/promptDelivery': { send: { shop_id: Id; order_id: Id } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** The goods come from `orderGoodsArr`, also where the query names them. */
    'pages/order/confirmation_of_order': { query: { hid?: Id; goods_id?: Id; sku?: string; num?: number } }
    'pages/order/order_list': { query: { status?: Id } }
    'pages/order/pay_details': { query: { order_id: Id | undefined; table?: string; type?: string } }
    'pages/order/pay_result': {
      query: { order_id?: Id; id?: Id; table?: string; type?: Id; cloud_store_id?: Id; gid?: string }
    }
    'pages/template/address/address': { query: { source?: string } }
    'pages/template/address/add_address': { query: { id?: Id } }
    'pages/template/address/orderAddressModify': { query: { id: Id | undefined } }
  }
}
declare module '@/kit/storage' {
  interface Stored {
    orderGoodsArr: Purchase
  }
}
declare module '@/kit/events' {
  interface Events {
    /** An order was paid, cancelled or got another address. */
    orderList: undefined
    /** For the order list: the opened order's new status, or true after a review. */
    update_status: number | true
    /** For the order list: a refund was requested. */
    refund_status: true
  }
}

/** What a goods page or the cart hands to the checkout. */
export interface Purchase {
  source: 'mall' | 'cloud_store_in' | 'integral' | 'daili' | 'rhl'
  buy_type: 'now' | 'cart'
  /** The warehouse that a stock purchase fills. */
  cloud_store_id?: Id
  goods_arr: { goods_id: Id; sku_id: Id; count: Id }[]
  /** The id of the order created from it; empty for several, or if it was submitted but no reply came. */
  ordered?: Id
}

/** What the buyer chooses at the checkout. The host chooses the fields that are left out. */
export interface CheckoutChoices {
  address_id?: Id
  /** 0: none. */
  coupon_user_id?: Id
  use_cloud_store?: 0 | 1
}
export type PreviewRequest = Purchase & CheckoutChoices

/** The priced order, before it is submitted. Amounts are in yuan. */
export interface Preview {
  order_key: string
  cash_amount: Id
  freight_amount: Id
  integral_amount: Id
  /** 1: the goods can't be delivered to this address. */
  no_deliver: 0 | 1
  /** 1: sold by the service tutor only. */
  show_daili_popup: 0 | 1
  address: { name: string; phone: string; detail_address: string } | null
  coupon_use: {
    coupon_user_id: Id
    coupon_amount: Id
    can_use_coupon: 0 | 1
    have_use_count: number
    can_use_count: number
  }
  user_money: { money_balance: string; promotion: string; integral: Id }
  cloud_store_use: {
    use_cloud_store: 0 | 1
    can_use_cloud_store: 0 | 1
    can_use_cloud_store_count: number
    cloud_store_id: Id
    csg_id: Id
  }
  shop_list: PreviewShop[]
}
export interface PreviewShop {
  id: number
  name: string
  thumb: string
  cash_amount: Id
  integral_amount: Id
  /** 0: it can be delivered. */
  no_deliver: 0 | 1
  freight_amount: Id
  goods_list: {
    thumb: string
    name: string
    sku_name: string
    source_price: Id
    integral_price: Id
    buy_count: number
  }[]
}

/** `order/canPayType` calls WeChat Pay "wechat"; `order/orderPay` and local shop orders take "wxpay". */
export type AllowedPayType = 'balance' | 'promotion' | 'wechat' | 'alipay'
export type OrderPayType = 'balance' | 'promotion' | 'wxpay' | 'alipay' | 'zero' | 'house'

/** A row of the buyer's list. */
export interface OrderRow {
  order_id: number
  summary_id: number
  table: string
  /** 0 unpaid, 1 paid, 2 shipped, 3 received, 4 reviewed, 5 closed. */
  status: number
  /** 1: under review. */
  refund_status: number
  /** 1: shipped; 2: redeemed at a local shop. */
  is_under: 1 | 2
  pay_type: number
  source: string
  shengou_id: number
  shop: { shop_id: number; shop_name: string; shop_headimage: string }
  order_goods: {
    thumb: string
    title: string
    attr_choose: string
    sku_price: string
    integral_price: Id
    sku_num: number
  }[]
  num: number
  true_pay: string
  integral_amount: Id
  /** Not 0: the deadline for confirming receipt can be extended. */
  is_delay: number
  is_refund: 0 | 1
  can_update_address: 0 | 1
}

/** An order's full details. */
export interface Order {
  status: number
  status_text: string
  /** The payment deadline, in Unix seconds. */
  expire_ts: number
  order_id: number
  summary_id: number
  source: string
  can_update_address: 0 | 1
  receive_info: { name: string; phone: string; full_address: string }
  shop: { shop_id: number; shop_name: string; shop_phone: string }
  goods_arr: {
    goods_id: number
    goods_image: string
    goods_name: string
    sku_name: string
    price: string
    count: number
  }[]
  price_arr: { title: string; value: string; show: boolean }[]
  detail_arr: { title: string; value: string }[]
  pay_info: { pay_amount: string; integral_amount: Id }
  cloud_store: { name: string; area_name: string; tel: string } | null
  logistics_arr: { express_name: string; express_no: string }[]
}
