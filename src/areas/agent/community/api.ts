import type { Id, PageOf } from '@/config/request'
import type { Figure } from '../api'

declare module '@/config/request' {
  interface Api {
    'share_stat/home': { reply: CommunityHome }
    'share_stat/fansIndex': { send: MemberQuery; reply: PageOf<Member> }
    'share_stat/dailiIndex': { send: MemberQuery; reply: PageOf<Member> }
    /** The host's spelling. */
    'share_stat/serach': { send: { keyword: string }; reply: { fans_list: Member[]; service_list: Member[] } }
    /** With `friend_status` 1 or 3 the user may write to the account `friend_jm`. */
    'chat_friend/addShow': { send: { id: Id }; reply: { friend_status: number; friend_jm: string } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `t`: the kind of members; `k`: the searched word. */
    'pages/cbean/cbeanNew/more': { query: { t: 1 | 2; k?: string } }
  }
}

export interface MemberQuery {
  page: number
  /** Keys of levels, joined by ",". */
  levels?: string
  is_active?: Activity
  keyword?: string
}
/** 1: active; 0: silent; empty: both. */
export type Activity = 0 | 1 | ''

export interface Person {
  id: Id
  avatar: string
  nickname: string
  level_text: string
}

/** Advises a user in the business partners' zone and handles their purchases there. */
export interface Tutor extends Person {
  mobile: string
}

interface Performance {
  total_pfm_count: Figure
  /** Sales. */
  total_pfm_amount: Figure
  /** The performance of the person's community. */
  one_pfm_count: Figure
}
export interface Member extends Person, Performance {
  mobile: string
}

export interface Agent extends Person, Performance {
  month_one_pfm_count: Figure
  fans_count: Figure
  service_count: Figure
}

export interface Level {
  key: Id
  value: string
}

export interface CommunityHome {
  userinfo: Agent
  /** Without a tutor it is null, or has no fields. */
  service_tutor: Tutor | null
  search_conf?: { level_conf?: Level[] }
}
