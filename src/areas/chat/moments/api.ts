import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'chat_moments/home': { reply: MomentsHome }
    'chat_moments/userHome': { send: { user_id: Id }; reply: MomentsHead }
    'chat_moments/setting': { send: { bg_img: string } }
    'chat_moments/index': { send: { page: number }; reply: PageOf<MomentRecord> }
    'chat_moments/userIndex': { send: { page: number; user_id: Id }; reply: PageOf<MomentRecord> }
    'chat_moments/show': { send: { id: Id }; reply: MomentRecord }
    'chat_moments/add': { send: NewMoment }
    'chat_moments/delete': { send: { id: Id } }
    /** Likes the moment, or takes the like back. */
    'chat_moments/likeUpdate': { send: { id: Id } }
    /** `parent_id`: the comment that is answered; empty for a comment on the moment. */
    'chat_moments/commentSubmit': { send: { id: Id; content: string; parent_id: Id } }
    'chat_moments/commentDelete': { send: { id: Id } }
    /** Reading the messages resets `message_count`. */
    'chat_moments/messageIndex': { reply: { data: MomentMessage[] } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** The old user card passes an `id`; the page shows the user's own feed all the same. */
    'pages/find/moments/moments': { query: { id?: Id } }
    'pages/find/momentsDetail/momentsDetail': { query: { id: Id } }
    /** `id` is a user's. */
    'pages/find/momentsUser/momentsUser': { query: { id: Id } }
    'pages/find/message/message': {}
    /** `posterUrl` and `video` are local paths. "share" publishes the stored `shareData`. */
    'pages/find/add-moment/add-moment': {
      query: { type?: 'image' | 'text' | 'video' | 'share'; posterUrl?: string; video?: string }
    }
  }
}

declare module '@/kit/events' {
  interface Events {
    /** A moment was published or deleted, or a comment was deleted. */
    momentsList: 1
  }
}

export interface MomentsHead {
  user: { nickname: string; avatar: string }
  bg_img: string
}
export interface MomentsHome extends MomentsHead {
  /** New comments and likes on the user's moments, and who left them. */
  message_count: number
  message_user_list: { avatar: string }[]
}

export interface MomentUser {
  id: Id
  nickname: string
}
export interface MomentComment {
  id: Id
  user: MomentUser
  content: string
  parent_comment: { user: MomentUser } | null | ''
}
export interface MomentGoods {
  id: Id
  thumb: string
  name: string
  share_code: string
}
/** A shared page. `source` is that of its share card. */
export interface MomentPage {
  id: Id
  source: string
  name: string
  thumb: string
}

/** A video's address ends in "?w=…&h=…". A page is a `MomentPage` as JSON. */
export type MomentSource =
  | { source: 'text'; source_val?: null }
  | { source: 'image'; source_val: string[] }
  | { source: 'video' | 'page'; source_val: string }
  | { source: 'goods'; source_val: MomentGoods }

export type MomentRecord = MomentSource & {
  id: Id
  user: MomentUser & { avatar: string }
  content: string
  /** The place's name; empty without a place. */
  address: string
  latitude: number | string
  longitude: number | string
  /** Begins with YYYY-MM-DD. */
  created_at: string
  created_at_ago: string
  is_like: 0 | 1
  like_list: { user: MomentUser }[]
  comment_list: MomentComment[]
}

export interface MomentMessage {
  type: 'comment' | 'like'
  content: string
  created_at: string
  user: { avatar: string; nickname: string }
  friend_circle: MomentSource & { id: Id; content: string }
}

export interface NewMoment {
  content: string
  source: MomentSource['source']
  /** Pictures: their stored paths as JSON. Goods: "id,share code". Otherwise as in a record. */
  source_val?: string
  /** All three are empty without a place. */
  address: string
  latitude: number | ''
  longitude: number | ''
}
