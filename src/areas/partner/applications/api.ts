import type { Id, PageOf } from '@/config/request'

/** An amount in yuan. It is shown as the host sends it. */
type Amount = string | number

declare module '@/config/request' {
  interface Api {
    'partner_apply/config': { reply: { apply_items: ApplyItem[] } }
    'partner_apply/index': { send: { page: number; keyword: string }; reply: PageOf<ApplicationSummary> }
    'partner_apply/infoSubmit': { send: NewApplication; reply: { id: Id } }
    'partner_apply/detail': { send: { id: Id }; reply: Application }
    /** The reply is the provider's order string. */
    'partner_apply/pay': {
      send: { pay_uk: string; pay_source: 'app'; pay_amount: string; pay_type: string }
      reply: string
    }
    /** `pay_image` is the screenshot's full address. */
    'partner_apply/payOffline': { send: { id: Id; pay_image: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/tools/partner/apply': { query: Pick<ApplyItem, 'key' | 'type'> }
    'pages/tools/partner/detail': { query: { id: Id } }
    /** `source` is the page that opened it. The form has given way to it; the detail lies below. */
    'pages/tools/partner/underPay': { query: { id: Id; source: 'apply' | 'detail' } }
    'pages/tools/partner/qrcode': { query: { id: Id } }
  }
}

/** What one can apply for. */
export interface ApplyItem {
  key: string
  /** "goods" needs a receiver; "three_training" brings vouchers. */
  type: string
  /** Its name. */
  value: string
  suffix?: string | null
}

export interface ApplicationSummary {
  id: Id
  apply_user: { nickname: string } | null
  item_type: string
  /** Selects the status picture. With 1 the vouchers can be used. */
  audit_status: number
  created_at: string
}

export interface NewApplication {
  /** The partner's account, and that of his service assistant. */
  apply_mobile: string
  share_mobile: string
  receive_name: string
  receive_tel: string
  receive_address: string
  province_id: number | ''
  city_id: number | ''
  district_id: number | ''
  item_key: string
}

interface Member {
  nickname: string
  mobile: string
}

export interface Application {
  id: Id
  apply_user: (Member & { id: Id }) | null
  /** The service assistant. */
  share_user: Member | null
  item_type: string
  receive_name: string
  receive_tel: string
  receive_address: string
  area_name: string[] | null
  /** Who receives the fee. */
  company: { name: string; open_bank: string; bank_no: string } | null
  pay_uk: string
  pay_amount: Amount
  /** Empty until it is paid online. */
  pay_no: string
  /** The transfer's screenshot; empty until one is sent. */
  pay_image: string
  /** See `states.ts`. */
  status: number
  /** The reason for a refusal. */
  status_remark: string | null
  /** The goods as they entered the partner's warehouse, and as they left it. */
  cloud_purchase: MovedGoods | null
  cloud_order: (MovedGoods & { cloud_store_id: Id }) | null
  /** Without a contract its `id` is 0. */
  contract: { id: Id; name: string } | null
  /** The signed copy; 0 until there is one. */
  contract_fill_id: Id
  three_training: Voucher[] | null
}

export interface MovedGoods {
  /** The order number. */
  sid: string
  goods_image: string
  goods_name: string
  sku_name: string
  goods_count: number
}

export interface Voucher {
  qrcode: string
  /** 0: not yet used; 1: used. */
  status: number
  name: string
  price: Amount
}
