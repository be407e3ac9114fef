import type { Id } from '@/config/request'
import type { ByActivity } from '../api'
import type { ApplyAnswer, RegionKey, SummaryRow } from '../signUp/api'

declare module '@/config/request' {
  interface Api {
    'activity/selfSignIndex': {
      send: ByActivity
      reply: { data: Seat[]; last_page: number; batch_signin_qrcode: string }
    }
    /** `is_check` 1 only checks the answers; 0 stores them. */
    'activity/fillInfo': {
      send: { sign_id: Id; is_check: 0 | 1; apply_detail: ApplyAnswer[] }
      reply: { confirm_info: SummaryRow[] } | null
    }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/report/reportList': { query: { id: Id } }
    /** `id`: the seat, `aid`: its activity, `s`: the result page's `source`. */
    'pages/report/report1': { query: { id: Id; aid: Id; s: string } }
  }
}
declare module '@/kit/storage' {
  interface Stored {
    /** The seat being edited, or empty for one being filled. It is removed when the form closes. */
    reportFill: Seat | ''
  }
}

/** 0: not offered, 1: offered, 2: shown, but disabled. */
type Offer = 0 | 1 | 2

/** One of the user's sign-ups. A seat that was bought in advance has no attendee yet. */
export type Seat = Record<'gender' | 'service_id' | RegionKey, Id | null> & {
  id: Id
  name: string
  mobile: string
  docking_name: string
  idcard: string | null
  photo: string | null
  area_name: string
  sign_at: string
  show_fill: Offer
  show_edit: Offer
  show_trans: Offer
  show_signin: Offer
  signin_status: number
  signin_status_text: string
  signin_qrcode: string
  is_score: number
  is_ticket: number
}
