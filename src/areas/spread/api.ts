import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'activity_region/index': List
    'activity_region/signIndex': List
    'activity_region/selfIndex': List
    'activity_region/search': { send: { keyword: string }; reply: Record<'all_list' | 'my_list', SearchGroup | null> }
    'activity_region/show': { send: ById; reply: Activity }
    'activity_region/store': { send: ActivityFields }
    /** An activity under way takes only `end_at`. */
    'activity_region/update': { send: ById & Pick<ActivityFields, 'end_at'> & Partial<ActivityFields> }
    'activity_region/destroy': { send: ById }
    'activity_region/signStore': { send: ById & { name: string; mobile: string } }
    'activity_region/signUserIndex': { send: ById & { page: number }; reply: PageOf<Attendee> }
    'activity_region/userIndex': { send: ById & { page: number }; reply: PageOf<SignUp> }
    /** `value`: the addresses, joined by ",". */
    'activity_region/fileStore': { send: GalleryChange }
    'activity_region/fileDestroy': { send: GalleryChange }
    'activity_region/scanShow': { send: { qrcode: string }; reply: ScannedActivity }
    /** `status` names the result's picture. */
    'activity_region/scanConfirm': { send: { qrcode: string }; reply: { status: number } | null }
    'activity_region/evaluationConfig': { reply: StateLists }
    /** `id` is the sign-up's. `type` 1: the leader reads it, 2: the attendee. */
    'activity_region/evaluationShow': { send: ById & { type: 1 | 2 }; reply: StoredEvaluation }
    'activity_region/evaluationStore': { send: ById & Evaluation }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `type` is the first tab: 1 all, 2 signed up for, 3 the user's own. */
    'pages/spread/index': { query: { type?: 1 | 2 | 3 } }
    'pages/spread/spreadSearch': { query: { k?: string } }
    'pages/spread/more': { query: { type: 'all' | 'my'; key: string } }
    'pages/spread/edit': { query: ById & { status: Numeric } }
    'pages/spread/detailReport': { query: ById }
    'pages/spread/detailHasReport': { query: ById }
    'pages/spread/detailMy': { query: ById }
    /** `q` is the scanned text; `type` 1 checks in, 2 out. */
    'pages/spread/signInfo': { query: { q: string; type: 1 | 2 } }
    /** The sign-up's id and the attendee's name. */
    'pages/spread/appraise': { query: ById & { name: string } }
  }
}

declare module '@/kit/events' {
  interface Events {
    /** "add": an activity was created or changed; "report": the user has signed up for one. */
    onSpread: 'add' | 'report'
  }
}

export type Numeric = string | number
type ById = { id: Id }
type RegionIds = Record<'province_id' | 'city_id' | 'district_id', Id>
type GalleryChange = ById & { type: 'image' | 'video'; value: string }

interface List {
  send: { page: number; keyword?: string } & Partial<RegionIds>
  reply: PageOf<ActivityRow>
}

export interface ActivityRow {
  id: number
  name: string
  /** 0 before the start, 1 under way, 2 over. */
  status: number
  status_text: string
  leader_name: string
  start_at?: string
  area_name?: string
  is_sign?: number
  sign_count?: number
}

export interface SearchGroup {
  data: ActivityRow[] | null
  total: number
}

/** What the leader enters. Times are "YYYY-MM-DD HH:mm:ss". */
export interface ActivityFields extends RegionIds {
  leader_name: string
  leader_tel: string
  name: string
  start_at: string
  end_at: string
  address: string
  longitude: Numeric
  latitude: Numeric
}

export interface Activity extends ActivityFields {
  province_name: string
  city_name: string
  district_name: string
  /** HTML. */
  notice: string | null
  status: number
  is_sign: number
  images: string[] | null
  videos: string[] | null
  sign_count: number
  sign_valid_count: number
  sign_invalid_count: number
  /** Only the leader gets the codes. */
  signin_qrcode?: string
  signout_qrcode?: string
  is_show_signin?: number
  is_show_signout?: number
}

/** A sign-up as the other attendees see it. */
export interface Attendee {
  id: number
  name: string
  job_name: string | null
  is_self: number
}

/** A sign-up as the leader sees it. */
export interface SignUp extends Omit<Attendee, 'is_self'> {
  mobile: string
  signin_status_text: string
  signout_status_text: string
  is_show_valid: number
  is_valid: number
}

export interface ScannedActivity extends Pick<
  ActivityFields,
  'name' | 'leader_name' | 'address' | 'start_at' | 'end_at'
> {
  area_name: string
}

export type StateList = { key: number; value: string }[]
export type StateLists = Record<'signin_status_list' | 'signout_status_list', StateList | null>

export interface Evaluation {
  signin_status: Numeric
  signout_status: Numeric
  job_name: string
  goal_count: Numeric
  goal_unit: string
  finish_count: Numeric
  finish_unit: string
  evaluation_before: string
  evaluation_in: string
  evaluation_after: string
  evaluation_name: string
}
export type StoredEvaluation = { [K in keyof Evaluation]?: Evaluation[K] | null }
