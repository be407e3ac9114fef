import type { Id, PageOf } from '@/config/request'
import type { ApplyField } from './signUp/api'

/** Amounts, points and degrees come as numbers or as texts. */
export type Numeric = string | number

export type ListFields = { page: number; keyword?: string; province_id?: Id; city_id?: Id; district_id?: Id }
export type ByActivity = { activity_id: Id }

declare module '@/config/request' {
  interface Api {
    'activity/index': { send: ListFields & { cate_id: Id }; reply: PageOf<ActivityRow> }
    'activity/show': { send: ByActivity; reply: ActivityRecord }
    'activity/signIndex': { send: ByActivity; reply: { data: Attendee[] | AttendeeGroup[] } }
    'activity_tc/index': { send: ListFields; reply: PageOf<CampRow> }
    'activity_tc/show': { send: ByActivity; reply: CampRecord }
    'activity_tc/signIndex': { send: ByActivity; reply: { data: AttendeeGroup[] } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `type` is the category's id. */
    'pages/report/index': { query: { type: Id } }
    'pages/report/search': { query: { type: Id; k?: string } }
    'pages/report/detail': { query: { id: Id | undefined }; data: ActivityName }
    'pages/train/train': {}
    'pages/train/search': { query: { k?: string } }
    'pages/train/detail': { query: { id: Id | undefined }; data: ActivityName }
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /** The activity or camp being signed up for. The result page names it. */
    reportInfo: ActivityName
  }
}

export interface ActivityName {
  name: string
  thumb: string
}

/** What activities and camps share, in lists and records alike. */
interface Listed extends ActivityName {
  id: Id
  area_name: string
  /** 1: the user has signed up. */
  is_sign: number
  /** 1: the sign-up is open, 2: not yet open, 3: ended. */
  sign_status: number
}

export interface BaseRow extends Listed {
  /** An activity's has several lines, separated by a backslash and an "n". */
  sub_name: string | null
  max_sign_count: number
}
export interface ActivityRow extends BaseRow {
  start_at: string
  end_at: string
}
export interface CampRow extends BaseRow {
  sign_at_text: string
}

export interface BaseRecord extends Listed {
  banner: string
  sign_count: number
  /** 1: only the mini program takes sign-ups. */
  payee_type: number
  /** In yuan, for one person. */
  sign_fee: Numeric
  latitude: Numeric
  longitude: Numeric
  contacts_name: string
  contacts_tel: string
  detail_image: string
  qrcode_url: string
}

export interface ActivityRecord extends BaseRecord {
  sub_name: string | null
  cate_id_text: string
  /** The sign-up period and the activity's own, as texts. */
  sign_at: string
  open_at: string
  /** How many seats one purchase may hold. */
  max_subs_count: number
  address: string
  sponsor_name: string
  sponsor_tel: string
  /** Replaces `detail_image` outside the sign-up period; may be empty. */
  sign_image: string
  apply_detail: ApplyField[]
  /** The mark of the sign-up notice's article. */
  apply_notice: string
  /** The custom form to fill in after paying; 0: none. */
  survey_id: Numeric
  /** 0: the activity has no check-in. */
  show_signin: number
  /** The gallery's full addresses. */
  images: string[] | null
  videos: string[] | null
  /** 1: the user may change the gallery. */
  is_show_permission: number
}

export interface CampRecord extends BaseRecord {
  open_at_text: string
  /** Empty while the opening day isn't settled. */
  open_camp_at_text: string
  full_address: string
  is_full: number
  /** 1: the user is outside the audience that `scope_hint_text` names. */
  scope_hint_status: number
  scope_hint_text: string
  coach_list: Coach[] | null
}
export interface Coach {
  avatar: string
  name: string
  coach_level: string
  tel: string
}

export interface Attendee {
  name: string
  level_text?: string
  area_name: string
}
/** The attendees of one service assistant, whose name may be empty. */
export interface AttendeeGroup {
  name: string
  sign_arr: Attendee[]
}
