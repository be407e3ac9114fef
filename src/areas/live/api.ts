import type { Scope, ShelfEntry, ShelfGoods } from '@/common/live/api'
import type { Id, PageOf } from '@/config/request'

/** A page of rows from an action that doesn't promise the page numbers. */
export type RowsOf<Row> = Partial<PageOf<Row>> & { data: Row[] }
interface InRoom {
  live_id: Id
}
interface Paid {
  amount: string
  pay_password: string
}

declare module '@/config/request' {
  interface Api {
    'live_new/show': { send: InRoom; reply: RoomRecord }
    /** With `history_id`: reports a view of that replay. */
    'live_new/view': { send: InRoom & { history_id?: Id }; reply: { view_count: number; online_count: number } }
    /** `count` likes for the running live, or one for the replay `history_id`. */
    'live_new/like': { send: InRoom & { count?: number; history_id?: Id } }
    'live_new/goodsIndex': { send: InRoom & { page?: number }; reply: PageOf<ShelfEntry> }
    /** Reports that the room was shared to WeChat. */
    'live_new/share': { send: InRoom }
    /** Reports that the room was opened from somebody's share. */
    'live_new/shareVisit': { send: InRoom & { share_user_id: Id } }
    'live_new/shareShow': { send: InRoom; reply: { invite_total_count: number } }
    'live_signin/submit': { send: { sid: Id } }

    /** Who has given most, in rank order. */
    'live/getTopList': { send: InRoom; reply: { id: Id; avatar: string }[] }
    'live/sendGift': { send: InRoom & { gift_id: Id; gift_count: number } }
    /** Buys coins from the energy balance, one for each yuan. */
    'live/chengCoinRecharge': { send: Paid }
    /** A viewer's reward for the anchor. */
    'live/giveRedbag': { send: InRoom & Paid }

    /** The anchor's packet for the room. */
    'live/sendRedbag': { send: InRoom & Paid & { count: string } }
    'live/getLastRedbag': { send: InRoom & { type: '' | 'live_pk' }; reply: { id?: Id } | null }
    'live/getRedbagInfo': { send: { redbag_id: Id }; reply: RoomPacket }
    'live/getRedbagList': { send: { redbag_id: Id; page: number }; reply: RowsOf<PacketClaim> }
    /** `action_status` 1: claimed now. Otherwise `content` says why not. */
    'live/receiveRedbag': { send: { redbag_id: Id }; reply: { action_status: number; content: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `source`: opened from outside the app's lists. `userId`: who shared the room. */
    'pages/Live/play': { query: { liveId: Id | undefined; source?: Id; userId?: Id } }
    /** `type` 1: opened by the anchor, 0: by a viewer who came too late. */
    'pages/Live/redbagDetail': { query: { id: Id | undefined; type?: 0 | 1 } }
  }
}

export interface RoomUser {
  id: Id
  nickname: string
  avatar: string
}
export interface PlayAddresses {
  flv: string
  m3u8: string
}

export interface RoomRecord {
  /** The anchor's room. */
  live_id: Id
  /** This broadcast. */
  history_id: Id
  /** The broadcast's chat group. */
  chatroom_id: Id
  scope: Scope
  user: RoomUser
  play_url: PlayAddresses
  video_image: string
  live_intro: string
  /** The text of the room's QR code. */
  qrcode: string
  notice_switch: 0 | 1
  notice_image: string
  like_count: number
  view_count: number
  /** 1: the caller is muted here. */
  is_banmsg: 0 | 1
  is_follow: 0 | 1
  /** Set while a link-mic runs. */
  lianmai: { partner_user: Omit<RoomUser, 'id'>; partner_history: { play_url: PlayAddresses } } | null
  last_signin: { sid: Id; is_signin: 0 | 1 } | null
  /** The goods being explained. */
  giref_goods: ShelfGoods | null
  gift_conf: Gift[]
  /** Coin packs and preset rewards. */
  recharge_conf: { value: number }[]
  redbag_give_conf: { value: number }[]
}

export interface Gift {
  id: Id
  name: string
  image: string
  price: number
  /** "cheng_coin": priced in coins. What any other costs is up to the host. */
  wallet: string
  /** 1: the sender may choose how many. */
  can_quantity: 0 | 1
}

export interface RoomPacket {
  amount: string
  count: number
  receive_count: number
  /** 1: all claimed, 2: older than 24 hours. */
  status: 0 | 1 | 2
  user: RoomUser
  /** The caller's share; empty when there is none. */
  current_receive: { amount?: string } | null
}
export interface PacketClaim {
  user: Omit<RoomUser, 'id'>
  amount: string
  /** In seconds or milliseconds. */
  createtime: number
  is_highest: 0 | 1
}
