import type { Toggled } from '@/common/data/toggle'
import type { Id, PageOf } from '@/config/request'
import type { Paging } from '../api'

declare module '@/config/request' {
  interface Api {
    /** The comments of the video `id`, or with `video_comments_id` the replies to one of them. */
    'video/getVideoCommentsListById': {
      send: Paging & { id: Id; video_comments_id?: Id }
      reply: PageOf<VideoComment>
    }
    /** `pid` is the comment that is replied to, or empty. */
    'video/addComment': { send: { id: Id; pid: Id; content: string }; reply: { id: Id } }
    /** Flips the caller's like of a comment or a reply. */
    'video/likeVideoComment': { send: { id: Id } }
  }
}

declare module '@/kit/events' {
  interface Events {
    videoCommentLiked: Toggled
  }
}

export interface VideoComment {
  video_comments_id: Id
  nickname: string
  avatar: string
  /** A text to show. */
  createtime: string
  content: string
  likenum_int: number
  is_like: boolean
  /** The number of its replies. A reply has none. */
  commentnum?: number
}
