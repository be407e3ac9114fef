import type { ShelfGoods } from '@/common/live/api'
import type { Id, PageOf } from '@/config/request'
import type { RoomUser, RowsOf } from '../api'
import type { LiveSummary } from '../hall/api'

interface OfReplay {
  history_id: Id
}

declare module '@/config/request' {
  interface Api {
    'live_new/recommendIndex': { send: { keyword: string; page: number }; reply: RowsOf<Replay> }
    /** Without `user_id`, the caller's own replays. */
    'live_new/historyIndex': { send: { user_id?: Id; page: number }; reply: PageOf<Replay> }
    'live_new/historyUpdate': { send: OfReplay & Pick<Replay, 'open_type'> }
    'live_new/historyDestroy': { send: OfReplay }
    'live_new/historyShow': { send: OfReplay; reply: ReplayRecord }
    'live_new/historyGoodsIndex': { send: OfReplay; reply: RowsOf<{ goods: ReplayGoods }> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/Live/liveUser': { query: { id: Id } }
    /** `source`: opened from outside the app. */
    'pages/Live/playVideo': { query: { id: Id; source?: Id } }
  }
}

export interface Replay extends LiveSummary {
  start_at: string
  duration_text: string
  /** 1: hidden from others. */
  open_type: 0 | 1
}

export interface ReplayRecord extends LiveSummary {
  live_id: Id
  user: RoomUser
  /** The recordings, in the order of playing. */
  video_url?: string[] | null
  like_count: number
  is_follow: 0 | 1
}

export interface ReplayGoods extends ShelfGoods {
  /** 1: sold with a red packet, on a goods page of its own. */
  is_redbag_hl: 0 | 1
  /** The member price; `g_price` is the list price. */
  g_member_discount: string
}
