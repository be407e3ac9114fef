import type { Scope } from '@/common/live/api'
import type { Id } from '@/config/request'
import type { RowsOf } from '../api'

declare module '@/config/request' {
  interface Api {
    /** Running lives, then ended ones. `keyword`: the anchor's mobile number or nickname. */
    'live_new/index': { send: { keyword: string; page: number }; reply: RowsOf<HallRow> }
    /** Code 200: the caller may watch that live or its replay. */
    'live_new/checkScope': { send: { history_id: Id; passwd?: string } }
  }
}

/** What a tile shows of a live or a replay. */
export interface LiveSummary {
  history_id: Id
  scope: Scope
  video_image: string
  video_intro: string
  view_count: number
  user: { nickname: string }
}

export interface HallRow extends LiveSummary {
  live_id: Id
  /** 1: running, 0: ended. */
  status: number
  is_pk: 0 | 1
}
