import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'book/commentIndex': { send: Thread & { page: number }; reply: PageOf<Comment> }
    'book/commentAdd': { send: Thread & { content: string } }
    'book/likeUpdate': { send: Liked }
    'story/commentIndex': { send: Thread & { page: number }; reply: PageOf<Comment> }
    'story/commentAdd': { send: Thread & { content: string } }
    'story/commentDetail': { send: { id: Id }; reply: Comment }
    'story/likeSubmit': { send: Liked }
  }
}

/** The comments on a chapter ("section"), a book or a story; with `parent_id`, the replies to one of them. */
export interface Thread {
  type_key: 'section' | 'book' | 'story'
  type_val: Id
  parent_id?: Id
}

/** What a like goes to. */
export interface Liked {
  type_key: 'section' | 'story' | `${Thread['type_key']}_comment`
  type_val: Id
}

export interface Reply {
  user: { nickname: string; avatar: string }
  content: string
}

export interface Comment extends Reply {
  id: Id
  created_at: string
  like_count: number
  /** The first replies. */
  children?: Reply[] | null
  /** The number of replies to a book's review. */
  children_count?: number
  /** The number of replies to a story's comment. */
  comment_count?: number
}
