import type { Id } from '@/config/request'
import type { ByActivity, Numeric } from '../api'

type Payment = { send: PaymentFields; reply: string | null }

declare module '@/config/request' {
  interface Api {
    'activity/serviceOptionIndex': { send: ByActivity; reply: { data: { id: Id; name: string }[] } }
    /** `type` is the kind of activity: 0 paid, 1 regional, 2 camp. */
    'activity/signSearch': { send: { keyword: string; type: 0 | 1 | 2 }; reply: EarlierData | null | '' }
    'activity/genPay': {
      send: ByActivity & { apply_detail: ApplyAnswer[]; coupon_user_id?: Id }
      reply: Quote & { confirm_info: SummaryRow[]; again_sign: number }
    }
    'activity/genPaySubs': { send: ByActivity & { count: Numeric }; reply: Quote }
    'activity/pay': Payment
    'activity/paySubs': Payment
    'activity_tc/signConfig': { send: ByActivity; reply: Record<'gender_list' | 'on_business_list', CampChoice[]> }
    'activity_tc/genPay': {
      send: ByActivity & CampAnswers & { coupon_user_id: Id }
      reply: Quote & { confirm_info: CampSummary }
    }
    'activity_tc/pay': Payment
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `count`: how many seats may be bought. `cid`: the user's coupon, or empty. */
    'pages/report/report': { query: { id: Id; count: Numeric; cid: Id } }
    'pages/train/report': { query: { id: Id; fee: Numeric; cid: Id } }
  }
}

export type ApplyType = 'name' | 'docking_name' | 'mobile' | 'idcard' | 'gender' | 'photo' | 'area' | 'service_id'
/** A field of an activity's sign-up form. */
export interface ApplyField {
  type: ApplyType
  /** The label. */
  name: string
  placeholder: string
  required: number
  /** 0: hidden, but still checked and sent. */
  enable: number
}
export interface ApplyAnswer {
  type: string
  /** For a region: its three ids, or none. */
  value: Id | Id[]
}

export type RegionKey = 'province_id' | 'city_id' | 'district_id'
type CampKey = 'name' | 'mobile' | 'idcard' | 'gender' | 'meet_name' | 'photo' | 'address'
export type CampAnswers = Record<CampKey | 'social_job' | 'business' | 'on_business' | 'suggest' | RegionKey, Id>
export type CampSummary = Record<'name' | 'gender' | 'mobile' | 'idcard' | 'meet_name' | 'area_name', string>
export interface CampChoice {
  key: Id
  value: string
}

/** The answers of an earlier sign-up, by field. */
export type EarlierData = Record<string, Id | null | undefined>

/** A priced sign-up. Its key can be paid once. */
export interface Quote {
  pay_amount: Numeric
  pay_uk: string
  can_pay_type: string[] | null
}
export interface SummaryRow {
  key: string
  title: string
  sub_title?: string
}

export interface PaymentFields {
  pay_uk: string
  pay_amount: Numeric
  pay_type: string
  pay_source: 'app'
  pay_password: string
}
