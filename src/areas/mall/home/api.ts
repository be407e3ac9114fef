import type { PageOf } from '@/config/request'
import type { Category } from '../categories/api'

declare module '@/config/request' {
  interface Api {
    'Index/index': { reply: { data: HomeRecord }; more: { is_login: 0 | 1 } }
    /** 0: no activity to check in to. */
    'activity/signinBtn': { reply: { act_id: number } }
    'goods_shengou/shengouPopupIndex': { send: { page: number }; reply: PageOf<BillNotice> }
  }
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
