import type { Id, PageOf } from '@/config/request'
import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'goods_shengou/home': { reply: { banner_list: string[] } }
    'goods_shengou/goodsIndex': { send: ListQuery; reply: PageOf<OfferedGoods> }
    'goods_shengou/shengouIndex': { send: ListQuery; reply: PageOf<ApplicationRow> }
    'goods_shengou/shengouConf': { send: { goods_id: Id; sku_id: Id }; reply: PriceBand }
    'goods_shengou/shengouShow': { send: { id: Id }; reply: Application }
    'goods_shengou/shengouSubmit': { send: Filing }
    'goods_shengou/shengouUpdate': { send: { id: Id } & Filing }
    /** Names the application's order, which the first call creates. */
    'goods_shengou/shengouPay': { send: { id: Id }; reply: { order_id: Id } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/bill/index': { data: { tab: 'own' } }
    'pages/bill/search': { query: { type?: number } }
    /** The goods, SKU and quantity of a new application, or `bid`: the application to correct or to repeat. */
    'pages/bill/purchase': { query: { gid?: Id; sid?: Id; count?: Id; bid?: Id; status?: Id } }
    'pages/bill/purchaseDetail': { query: { id: Id } }
  }
}
export interface ListQuery {
  page: number
  keyword?: string
}

export interface OfferedGoods {
  goods_id: Id
  goods_thumb: string
  goods_name: string
  goods_sales: number
  goods_price: Figure
}

/** The unit prices, in yuan, between which an applicant may choose. */
export interface PriceBand {
  min_price: Figure
  max_price: Figure
  /** What one bean is worth, in yuan. */
  cheng_dou_ratio?: Figure
}

export interface ApplicationState {
  /** 0: in review; 1: approved; 2: refused. */
  status: number
  /** 1: paid. */
  pay_status: number
  goods_count: number
}

interface ApplicationSummary extends ApplicationState {
  shop_name: string
  /** The unit price that the applicant chose. */
  shengou_price: string
  total_amount: string
  /** What the total exceeds the band's minimum by. It is returned to the applicant. */
  refund_amount: string
  /** Why it was refused. */
  status_desc: string
}

export interface ApplicationRow extends ApplicationSummary {
  id: Id
  goods: { goods_id: Id; sku_id: Id; goods_thumb: string; goods_name: string }
  /** 1: priced in beans. */
  cheng_dou_pay: number
  cheng_dou_shengou_price: Figure
  cheng_dou_total_amount: Figure
  cheng_dou_refund_amount: Figure
  /** 0 or empty until there is an order. */
  order_id: Id | null
  /** The tracking number of the accompanying bill; empty until it is sent. */
  bill_express_no: string | null
  created_at: string
}

export interface Receiver {
  id: Id
  name: string
  phone: string
  area_name: string
  /** Without the area. */
  address: string
}

interface Shop {
  shop_name: string
  shop_phone: string
  shop_address: string
  /** Empty for an address that was only typed. */
  shop_longitude: Figure
  shop_latitude: Figure
  shop_business_licenses: string[]
  shop_attachment: string[]
}

export interface Application extends ApplicationSummary, Shop {
  goods_id: Id
  sku_id: Id
  /** Where the bill that accompanies the goods is sent. */
  bill_address: Receiver | null
  order_address: Receiver | null
}

export interface Amounts {
  total_amount: string
  refund_amount: string
  cheng_dou_pay: 0 | 1
  /** Empty unless the price is in beans. */
  cheng_dou_total_amount: string
  cheng_dou_refund_amount: string
}

export interface Filing extends Shop, Amounts {
  goods_id: Id
  sku_id: Id
  goods_count: string
  shengou_price: string
  bill_address_id: Id
  order_address_id: Id
}
