import type { Id } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'order/orderDetail': { send: { order_id?: Id; table?: string; type?: string }; reply: ServiceOrder }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/order/orderDetail': { query: { order_id: Id | undefined; table?: string; type?: string } }
    /** `val` is the order's id, `name` that of its goods. */
    'pages/order/verification': { query: { val: Id | undefined; name?: string } }
  }
}

/** An order that is used up in a local shop. */
export interface ServiceOrder {
  main_order: {
    /** The codes of `OrderRow`. */
    status: number
    /** 3: to be paid in the shop. */
    pay_type: number
    order_sn: string
    createtime: string
    pay_at?: string
    verify_at?: string
    buyer_mobile: string
  }
  shop_list: ServiceShop[]
}
export interface ServiceShop {
  shop_id: number
  shop_headimage: string
  shop_name: string
  summary_id: number
  num: number
  true_pay: string
  coupon_money: string
  points_money: string
  order_goods: { goods_id?: Id; thumb: string; title: string; vip_price: string; no_price: string; num: number }[]
}
