import type { Id, PageOf } from '@/config/request'
import type { Booking } from '../live/api'

declare module '@/config/request' {
  interface Api {
    'user/search': { send: { keyword: string; page?: number }; reply: PageOf<FoundUser> }
    'user/getUserInfoById': { send: { user_id: Id; type: 'user' }; reply: FoundUser }
    /** Without `user_id`, the caller's own profile. */
    'live_new/home': { send: { user_id?: Id }; reply: CreatorProfile }
    'video/addFocus': { send: { id: Id } }
    'video/cancelFocus': { send: { id: Id } }
  }
}

/** What lives and videos show of a user. */
export interface CreatorProfile {
  user: { id: Id; nickname: string; avatar: string; intro: string }
  follow_count: number
  fans_count: number
  blacklist_count: number
  is_follow: 0 | 1
  /** The next booked live; without `sub_at` there is none. On the own profile `is_subscribe` 1 allows withdrawing it. */
  live_subscribe?: Omit<Booking, 'is_self' | 'qrcode'> | null
  /** The running live. `scope` 0: open to all. */
  activity_live?: { live_id: Id; scope: number; video_image: string } | null
  /** The latest replay. */
  history_live?: { video_image: string } | null
}

export interface FoundUser {
  id: number
  avatar: string
  nickname: string
  mobile: string
}
