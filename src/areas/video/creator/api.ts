import type { Id, PageOf } from '@/config/request'
import type { Paging } from '../api'

declare module '@/config/request' {
  interface Api {
    /** Sets the caller's intro. */
    'video/postVideoUserInfo': { send: { description: string } }
    /** `id`: ids of the caller's works, joined by ",". */
    'video/deleteVideoById': { send: { id: string } }
    'video/searchUser': { send: Paging & { keyword: string }; reply: PageOf<FoundUser> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** Without `id` it is the user's own home. `rid`: their room, when they come from its console. */
    'pages/video/mineVedio': { query: { id?: Id; rid?: Id } }
  }
}

export interface FoundUser {
  id: Id
  /** Shown right after `id`, as one number. */
  offset_id: Id
  nickname: string
  avatar: string
  is_focus_user: boolean
}
