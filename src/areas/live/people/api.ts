import type { Id, PageOf } from '@/config/request'
import type { RoomUser } from '../api'

interface Search {
  page: number
  keyword: string
}

declare module '@/config/request' {
  interface Api {
    /** Whom `user_id` follows, and who follows them. Empty: the caller. */
    'video/getFocusUserList': { send: Search & { user_id: Id }; reply: PageOf<FollowedUser> }
    'video/getFansUserList': { send: Search & { user_id: Id }; reply: PageOf<FollowedUser> }
    'user_blacklist/search': { send: Search; reply: PageOf<RoomUser & { is_blacklist: number }> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `type` 1 opens on the follows, 2 on the fans. Without `id` they are the user's own. */
    'pages/Live/fans': { query: { type: 1 | 2; id?: Id } }
    /** `rid`: the user's room, when they come from its console. */
    'pages/Live/black': { query: { rid?: Id } }
    'pages/Live/blackAdd': { query: { rid?: Id } }
  }
}

export interface FollowedUser extends RoomUser {
  /** 1: the caller follows this user. */
  is_focus_user: 0 | 1
}
