import type { PageOf } from '@/config/request'
import type { Category } from '../categories/api'

declare module '@/config/request' {
  interface Api {
    'Index/index': { reply: { data: HomeRecord }; more: { is_login: 0 | 1 } }
    'system_notice/index': { reply: PageOf<{ title: string }> }
    /** 0: there is nothing to sign in for. */
    'activity/signinBtn': { reply: { act_id: number } }
    /** Reading a notice marks it as read. */
    'notify/detail': { send: { id: number } }
    'goods_shengou/shengouPopupIndex': { send: { page: number }; reply: PageOf<BillNotice> }
  }
}
declare module '@/common/tim' {
  interface NoticeSummary extends HomeNotices {}
}

export interface HomeRecord {
  ad: Banner[]
  centermun: MenuEntry[]
  /** The top categories, after one entry for the recommendations. */
  goods: Category[]
}
export interface Banner {
  imageurl: string
  /** 0: leads nowhere; 1: to a web address; any other: to a page of the app. */
  open_type: number
  linkurl: string
}
export interface MenuEntry {
  /** An address of the app, or "freeHome" or "ticket". */
  path: string
  image: string
  name: string
}

/** What the host wants this user to see at home. */
export interface HomeNotices {
  /** Waits for his signature; `ts` is when it was shared. */
  partner_contract: { contract_id: number; ts: number; fill_id: number } | null
  last_popup: { id: number; source: string; content: string } | null
  activity_survey: { survey_id: number } | null
}
/** A stocking purchase that was decided. */
export interface BillNotice {
  id: number
  shop_name: string
  /** 1: approved; 2: refused. */
  status: number
  status_at: string
}

/** What the second page shows: a picture, and a poem whose first word stands large before its first line. */
export interface Verse {
  img: string
  first: string
  text: string[]
}
