import type { PageOf } from '@/config/request'
import type { Category } from '../categories/api'

declare module '@/config/request' {
  interface Api {
    'Index/index': { reply: { data: HomeRecord }; more: { is_login: 0 | 1 } }
    'system_notice/index': { reply: PageOf<{ title: string }> }
    /** 0: no activity to check in to. */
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
  /** 0: no link; 1: a web URL; otherwise a page of the app. */
  open_type: number
  linkurl: string
}
export interface MenuEntry {
  /** A page's address, "freeHome" or "ticket". */
  path: string
  image: string
  name: string
}

/** Notices for this user on the home tab. */
export interface HomeNotices {
  /** A contract awaiting the user's signature; `ts` is when it was shared. */
  partner_contract: { contract_id: number; ts: number; fill_id: number } | null
  last_popup: { id: number; source: string; content: string } | null
  activity_survey: { survey_id: number } | null
}
/** A purchase application that has been decided. */
export interface BillNotice {
  id: number
  shop_name: string
  /** 1: approved; 2: refused. */
  status: number
  status_at: string
}

/** The second page's content: a picture and a poem. `first` is shown large before the first line. */
export interface Verse {
  img: string
  first: string
  text: string[]
}
