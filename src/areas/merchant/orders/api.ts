import type { Id } from '@/config/request'
import type { CountedPage, ShopId } from '../api'

declare module '@/config/request' {
  interface Api {
    'order/closeOrder': { send: { order_sn: string } }
  }
  interface BusinessApi {
    'order/index': { send: OrderFilter; reply: CountedPage<OnlineOrderRow> }
    'store_order/orderList': { send: OrderFilter; reply: CountedPage<StoreOrderRow> }
    'order/detail': { send: { shop_id: ShopId; order_id: Id }; reply: OnlineOrderDetail }
    'store_order/orderDetail': { send: { order_id: Id }; reply: StoreOrderDetail }
    'order/verifyQrcode': { send: { order_id: Id; shop_id: ShopId } }
    'order/logisticsCompanyList': { reply: { name: string }[] | null }
    'order/ordersShipment': { send: { data: ShipmentParcel[] } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `index` is the tab that it opens on: 1 or 3, where the orders of an online shop and of a store wait. */
    'pages/business/order/order': { query: { index?: Id } }
    'pages/business/order/orderDetail1': { query: { order_id: Id; order_sn?: string } }
    /** Only an order whose code was scanned can be verified. */
    'pages/business/order/orderDetail': { query: { order_id: Id; source?: 'list' | 'scan' } }
    'pages/business/order/delivered': { query: { order_id: Id; order_sn: string }; data: Consignment }
  }
}
declare module '@/kit/events' {
  interface Events {
    /** The merchant has shipped the order with this id. */
    orderShipped: Id
  }
}
export interface OrderFilter {
  shop_id: ShopId
  page: number
  /** An order status, or 6 for all. */
  status: number
}

export interface OnlineOrderRow {
  order_id: Id
  order_sn: string
  order_image: string
  /** "free_goods": a giveaway. */
  source: string
  /** 0 unpaid, 1 paid, 2 shipped, 3 received, 4 reviewed, 5 closed. */
  status: number
  goods_count?: number
  pay_amount: string
  /** 0: no commission is paid on the order. */
  is_share: number
  share_amount: string
}

export interface StoreOrderRow {
  so_id: Id
  so_order_sn: string
  /** 0 unpaid, 1 paid, 2 to be paid in the store, 3 verified, 4 reviewed. */
  so_status: number
  so_true_pay: string
  order_goods: { thumb: string; sog_goods_num: number }[] | null
}

export interface OnlineOrderDetail {
  order_id: Id
  order_sn: string
  status: number
  status_text: string
  receive_info: { name: string; phone: string; full_address: string }
  goods_arr: {
    /** The id of the order's line. */
    id: Id
    goods_image: string
    goods_name: string
    sku_name: string
    price: string
    count: number
    price_amount: string
  }[]
  /** `show`: the line is highlighted. */
  price_arr: { title: string; value: string; show: boolean }[]
  detail_arr: { title: string; value: string }[]
}

export type StoreDiscount = `${'points' | 'vip' | 'coupon' | 'redbag' | 'lucky'}_money`

export interface StoreOrderDetail {
  main_order: {
    buyer_mobile: string
    order_sn: string
    pay_type_text: string
    /** The times are empty until it has happened. */
    pay_at: string
    verify_at: string
    status: number
  }
  /** Its first entry is the store's. */
  shop_list: (Record<StoreDiscount | 'goods_total' | 'true_pay', string> & {
    order_goods: { thumb: string; title: string; price: string; num: number }[]
  })[]
}

/** What is to be shipped, and to whom. */
export interface Consignment {
  item: OnlineOrderDetail['goods_arr']
  address: OnlineOrderDetail['receive_info']
  /** In the host's words. It tells of a refund that the buyer has asked for. */
  status: string
}

export interface ShipmentParcel {
  order_sn: string
  gl_express_name: string
  gl_courier_number: string
  /** The receiver's. */
  phone: string
  /** The shop's default address, if it has one. */
  place?: string
  destination: string
  g_title: string
  gl_goods_name: string
  gl_order_goods_id: Id
  /** All companies, and the index of the chosen one. */
  wlnameArr: { name: string }[]
  wlnameIndex: number
}
