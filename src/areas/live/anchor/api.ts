import type { Scope } from '@/common/live/api'
import type { Id, PageOf } from '@/config/request'
import type { RoomUser } from '../api'

declare module '@/config/request' {
  interface Api {
    /** Code 1100: a live of this user is still running. */
    'live_new/startShow': { reply: StartRecord }
    'live_new/startUpdate': { send: { intro: string; image: string; notice_switch: 0 | 1; notice_image: string } }
    'live_new/start': { reply: { push_url: string; chatroom_id: Id; history_id: Id } }
    'live_new/end': { reply: { settle_info: SettlementEntry[] } }
    /** `history_id` 0: for the next live. */
    'live_new/setScope': { send: { history_id: Id; scope: Scope; passwd: string } }
    'live_new/goodsUpdate': { send: { goods_id: Id; is_top: 0 | 1; is_giref: 0 | 1 } }

    'live_signin/publish': { send: { history_id: Id }; reply: { sid: Id } }
    'live_signin/export': { send: { history_id: Id }; reply: { file_url: string } }

    /* The black list and the muted are the anchor's own, for all her lives. */
    'user_blacklist/index': {
      send: { page: number; keyword?: string }
      reply: PageOf<{ partner_user_id: Id; partner_user: ListedUser }>
    }
    'user_blacklist/store': { send: { partner_user_id: Id } }
    'user_blacklist/destroy': { send: { partner_user_id: Id } }
    'live_banmsg/index': { send: { page: number }; reply: PageOf<{ user: ListedUser }> }
    'live_banmsg/store': { send: { user_id: Id } }
    'live_banmsg/destroy': { send: { user_id: Id } }

    'chat_user/privateChatIndex': { send: { page: number }; reply: PageOf<ChatPartner> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/Live/index': {}
    'pages/Live/screenPush': {}
  }
}

declare module '@/kit/storage' {
  interface Stored {
    /** What the settlement page shows of the last live. */
    liveFinish: SettlementEntry[]
    liveFinishCover: string
  }
}

declare module '@/kit/events' {
  interface Events {
    /** Goods were put on the shelf. */
    updateGoodes: undefined
    /** Goods were taken off the shelf. */
    updateGoodes1: undefined
  }
}

/** What an anchor's page sends. */
export type LiveSource = 'camera' | 'screen'

export interface StartRecord {
  live_id: Id
  /** 0: the real-name verification is missing. */
  is_credentials: 0 | 1
  /** 0: no permission to go live; `start_auth_intro` says how to get it. */
  is_start_auth: 0 | 1
  start_auth_intro: string
  /** A CDN path or a full URL. */
  live_image: string
  live_intro: string
}

export interface SettlementEntry {
  title: string
  value: string | number
}

export interface ListedUser extends RoomUser {
  fans_count: number
}

export interface ChatPartner {
  user_id: Id
  nickname: string
  avatar: string
}
