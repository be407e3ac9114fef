import type { Liked, Thread } from '@/areas/reading/comments/api'
import type { Id } from '@/config/request'
import { byNewest } from '../../../core/rows'
import { table } from '../../../core/tables'
import { seedComments, seedLikes } from './seed'

export interface StoredComment {
  id: number
  kind: Thread['type_key']
  /** The chapter, book or story. */
  subject: number
  /** The comment that it replies to. */
  parent?: number
  user: number
  content: string
  at: number
}
export interface Like {
  id: number
  kind: Liked['type_key']
  subject: number
  user: number
}

export const comments = table<StoredComment>('reading comments', seedComments)
export const likes = table<Like>('reading likes', () => seedLikes(seedComments())) // a new comment has none

/** The comments on a chapter, book or story, or the replies to one of them; the latest first. */
export const commentsOn = (kind: Thread['type_key'], subject: Id, parent?: number) =>
  comments
    .filter(comment => comment.kind === kind && comment.subject === Number(subject) && comment.parent === parent)
    .toSorted(byNewest)

export const likesOf = (kind: Liked['type_key'], subject: Id) =>
  likes.filter(like => like.kind === kind && like.subject === Number(subject))
