import type { PageOf } from '@/config/request'

type Id = string | number

declare module '@/config/request' {
  interface Api {
    'user/search': { send: { keyword: string; page: number }; reply: PageOf<FoundUser> }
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
  is_follow: 0 | 1
}

export interface FoundUser {
  id: number
  avatar: string
  nickname: string
  mobile: string
}
