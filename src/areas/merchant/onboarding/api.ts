import type { Id } from '@/config/request'
import type { AuditStatus, ShopId, ShopType } from '../api'
import type { ShopPlace } from '../place'

declare module '@/config/request' {
  interface BusinessApi {
    'shop/config': { reply: OnboardingConfig }
    'shop/detail': { send: { shop_id: ShopId }; reply: Application }
    /** Checks one step. The key of the reply goes out with the next step, and that of step 3 with the submission. */
    'shop/check': { send: CheckedStep; reply: { check_key: string } }
    'shop/add': { send: { check_key: string } }
    'shop/update': { send: { check_key: string; shop_id: ShopId } }
  }
}

/** `shopId` is empty for a new application. */
type StepQuery = { type: Id; shopId: ShopId }
/** With the key of the step before. */
type LaterStep = { query: StepQuery & { key: string } }

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/creatShop/explain': { query: { type: Id } }
    'pages/business/creatShop/step1': { query: StepQuery }
    'pages/business/creatShop/step2': LaterStep
    'pages/business/creatShop/step3': LaterStep
    'pages/business/creatShop/step4': { query: { type: Id; shopId?: ShopId } }
  }
}

export interface OnboardingConfig {
  online_cate_list: { id: number; name: string }[]
  offline_cate_list: { id: number; name: string }[]
  /** The identities that the user has given in earlier applications. */
  personal_list: { sp_id: number; sp_name: string }[]
}

export interface ShopFacts extends ShopPlace {
  shop_type: ShopType
  shop_name: string
  shop_category: Id[]
  /** Province, city and district. */
  area_ids: Id[]
  dtl_contact_name: string
  dtl_tell: string
  dtl_headimage: string
  dtl_cover_photo: string
  /** The platform's assistant who looks after the shop. */
  inviter_name: string
  inviter_mobile: string
  dtl_opentime_start: string
  dtl_opentime_end: string
}

export interface TypedIdentity {
  sp_name: string
  sp_card_id: string
  sp_card_positive: string
  sp_card_reverse: string
}
/** `sp_source` 1: typed in; 2: one of `personal_list`. */
export type Identity = ({ sp_source: 1 } & TypedIdentity) | { sp_source: 2; sp_id: number }

export interface Licences {
  dtl_business_license: string
  dtl_business_certificate: string
}

export type CheckedStep =
  | ({ step: 1 } & ShopFacts)
  | ({ step: 2; check_key: string } & Identity)
  | ({ step: 3; check_key: string } & Licences)

export interface Application extends Partial<ShopFacts & TypedIdentity & Licences> {
  shop_type: ShopType
  audit_status: AuditStatus
  audit_remark?: string
  /** The names of `area_ids`, joined by blanks. */
  area_ids_text?: string
  sp_source?: 1 | 2
  sp_id?: number
}
