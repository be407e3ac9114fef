import type { Id, PageOf } from '@/config/request'
import type { Route } from '@/routes'
import type { RoomUser } from '../api'

/** The lists behind a live's figures. */
export type DetailRoute = Exclude<Extract<Route, `pages/Live/statistics/${string}`>, 'pages/Live/statistics/statistics'>

declare module '@/kit/pages' {
  /** `id`: the live that the user held, or their visit to one. */
  interface PageInputs extends Record<DetailRoute, { query: { id: Id } }> {}
}

interface Paged {
  page: number
}
interface OfLive<Row> {
  send: Paged & { history_id: Id }
  reply: PageOf<Row>
}
interface OfVisit<Row> {
  send: Paged & { watch_history_id: Id }
  reply: PageOf<Row>
}

declare module '@/config/request' {
  interface Api {
    'live_stat/home': { reply: { income_amount: string } }

    'live_stat/historyIndex': { send: Paged; reply: PageOf<HeldLive> }
    'live_stat/watchIndex': OfLive<Visitor & { created_at: string }>
    /** The fans that a live has won, and the agents. */
    'live_stat/bindTempIndex': OfLive<NewFan>
    'live_stat/bindFixedIndex': OfLive<NewFan>
    'live_stat/giveIndex': OfLive<ValueEntry & { image: string }>
    'live_stat/sendRedbagIndex': OfLive<SentPacket>
    /** `status` 0: not yet received, 1: received. */
    'live_stat/goodsIndex': OfLive<Sale> & { send: { status: number } }

    'live_stat/viewerHistoryIndex': { send: Paged; reply: PageOf<WatchedLive> }
    'live_stat/viewerShareIndex': OfVisit<Visitor & { enter_at: string }>
    'live_stat/viewerGiveIndex': OfVisit<ValueEntry>
    'live_stat/viewerIncomeIndex': OfVisit<ValueEntry>
  }
}

export interface HeldLive {
  /** Its `history_id`. */
  id: Id
  start_date: string
  interval_time: string
  like_count: number
  watch_count: number
  /** Fans gained. */
  bind_temp_count: number
  /** Gifts received, red packets sent and the reward for goods sold, in yuan. */
  gain_amount: string
  redbag_send: string
  daihuo_amount: string
}

export interface WatchedLive {
  /** Its `watch_history_id`. */
  id: Id
  watch_at: string
  history: { start_at: string; user: RoomUser }
  /** Users invited. */
  share_count: number
  /** Given and received, in yuan. */
  gain_amount: string
  income_amount: string
}

export interface Visitor {
  user: RoomUser
  share_count: number
  integral_amount: string | number
}
export interface NewFan {
  user: RoomUser
  bind_at: string
}
export interface ValueEntry {
  title: string
  created_at: string
  value: string
}
export interface SentPacket {
  amount: string
  remain_amount: string
  created_at: string
  logs: { user: RoomUser; created_time: string; amount: string }[]
}
export interface Sale {
  goods: { goods_image: string; goods_name: string; goods_price: string }
  goods_count: number
  buyer_user: { nickname: string }
  /** The anchor's reward. */
  settle_amount: string
}
