import type { Toggled } from '@/common/data/toggle'
import type { Id, PageOf } from '@/config/request'

export interface Paging {
  page: number
  page_size: number
}
/** `user_id` is empty or left out for the caller's own list. */
type UserListRequest = Paging & { user_id?: Id; simple_mode: 2 }

declare module '@/config/request' {
  interface Api {
    'video/getVideoList': { send: Paging; reply: PageOf<Video> }
    'video/getVideoListByUserId': { send: UserListRequest; reply: PageOf<Video> }
    'video/getUserLikeVideoByUserId': { send: UserListRequest; reply: PageOf<Video> }
    'video/getSingleVideo': { send: { id: Id }; reply: Video }
    'video/likeVideo': { send: { id: Id } }
    /** Also takes several ids, joined by ",". */
    'video/deleteLikeVideoById': { send: { id: Id } }
    'video/videoShareNumAdd': { send: { id: Id } }
  }
}

declare module '@/kit/events' {
  interface Events {
    videoLiked: Toggled
    /** By its maker. */
    videoDeleted: Id
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** The list and the position come through the storage. `data` names the tapped video, which may have moved. */
    'pages/video/playVideo': { data: { id: Id } }
    'pages/video/playSingleVideo': { query: { id: Id } }
  }
}

declare module '@/kit/storage' {
  /** What the creator home hands to its player. */
  interface Stored {
    /** The creator; empty for the logged-in user. */
    user_id: Id
    type: ListKind
    /** The tapped video's position in the list, from 0. */
    play_index: number
  }
}

/** 0: a user's works; 1: the videos they liked. */
export type ListKind = 0 | 1

export interface Video {
  id: Id
  /** The author. */
  user_id: Id
  nickname: string
  avatar: string
  title: string
  address: string
  video_url: string
  video_cover_url: string
  goods_list: VideoGoods[] | null
  is_video_like: boolean
  likenum_int: number
  commentnum: number
  share: number
}

export interface VideoGoods {
  g_id: Id
  gd_main_figure: string
  g_title: string
  g_virtual_sales: number
  /** The member price; empty if there is none. */
  g_member_discount: string
  g_price: string
}
