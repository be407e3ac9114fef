import type { Id, PageOf } from '@/config/request'
import type { ByActivity, Numeric } from '../api'

declare module '@/config/request' {
  interface Api {
    'activity_score/home': { send: ByActivity; reply: PointsSummary }
    'activity_score/log': { send: ByActivity & { page: number }; reply: PageOf<PointsChange> }
    'activity_tc/signLogIndex': { send: { page: number }; reply: PageOf<CampSignUpRecord> }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `id` is the activity's. */
    'pages/report/integral': { query: { id: Id; type?: 'activity' } }
    'pages/train/record': {}
  }
}

/** The user's points in one activity. */
export interface PointsSummary {
  user: { nickname: string; avatar: string } | null
  score_total: Numeric
  /** Below 1: no rank. */
  score_rank: number
}
export interface PointsChange {
  created_at: string
  /** Signed. */
  score: Numeric
}

export interface CampSignUpRecord {
  activity: { id: Id; name: string; open_camp_at_text: string }
  service_tutor_name: string
  /** The state of the assessment. */
  status_text: string
  /** Empty, in whatever form, if the staff added the student. */
  pay: Partial<{ pay_type_text: string; pay_amount: Numeric; created_at_text: string }> | null
}
