/*
 * Serves comments, replies and likes for books, chapters and stories through one set of functions,
 * registered under both the book and the story routes. The kind and subject in the request choose
 * the thread, and a parent id narrows it to the replies to one comment. Rows are built on request,
 * so like and reply counts follow the tables.
 */
import type { Comment, Liked, Thread } from '@/areas/reading/comments/api'
import { pageOf, type Context, type Handlers, type Texts } from '../../../core/handlers'
import { people, profileOf } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { minuteOf } from '../../../core/time'
import { comments, commentsOn, likes, likesOf, type StoredComment } from './tables'

const replyOf = ({ user, content }: StoredComment, origin: string) => ({
  user: profileOf(people.get(user)!, origin),
  content,
})

function rowOf(comment: StoredComment, origin: string): Comment {
  const { id, kind, subject, at } = comment
  // commentsOn gives the latest first; reversing it makes replies read in the order they were
  // written. A story comment carries at most three of them beside the full count, while other
  // kinds carry the whole list.
  const replies = commentsOn(kind, subject, id).toReversed()
  const children = replies.map(reply => replyOf(reply, origin))
  return {
    id,
    ...replyOf(comment, origin),
    created_at: minuteOf(at),
    like_count: likesOf(`${kind}_comment`, id).length,
    ...(kind === 'story'
      ? { comment_count: replies.length, children: children.slice(0, 3) }
      : { children_count: replies.length, children }),
  }
}

const findComment = (id: string) => comments.get(id) ?? refuse('评论不存在')
/**
 * Without a parent_id the result is undefined, which commentsOn matches against opening comments.
 * An unknown id is refused rather than read as an empty thread.
 */
const parentOf = ({ parent_id }: Texts<Thread>) => (parent_id ? findComment(parent_id).id : undefined)

function commentIndex(fields: Texts<Thread & { page: number }>, { origin }: Context) {
  const found = pageOf(commentsOn(fields.type_key, fields.type_val, parentOf(fields)), fields.page)
  return { ...found, data: found.data.map(comment => rowOf(comment, origin)) }
}

function commentAdd(fields: Texts<Thread & { content: string }>, { user }: Context) {
  const { type_key: kind, type_val } = fields
  const author = user.id
  // Trimming comes first, so blank text is refused and outer spaces don't count towards the 500.
  const content = fields.content.trim() || refuse('评论内容不能为空')
  if (content.length > 500) refuse('评论内容过长')
  comments.add({ kind, subject: Number(type_val), parent: parentOf(fields), user: author, content, at: Date.now() })
  return null
}

function like({ type_key: kind, type_val }: Texts<Liked>, { user }: Context) {
  const fan = user.id
  // A like on a comment must name that comment's own kind: story_comment with the id of a book
  // comment is refused as not found.
  if (kind.endsWith('_comment') && `${findComment(type_val).kind}_comment` !== kind) refuse('评论不存在')
  // One like per user and target; there is no taking it back here.
  if (likesOf(kind, type_val).some(like => like.user === fan)) refuse('您已经点过赞了')
  likes.add({ kind, subject: Number(type_val), user: fan })
  return null
}

export const commentActions = {
  'book/commentIndex': commentIndex,
  'book/commentAdd': commentAdd,
  'book/likeUpdate': like,
  'story/commentIndex': commentIndex,
  'story/commentAdd': commentAdd,
  'story/commentDetail': ({ id }, { origin }) => rowOf(findComment(id), origin),
  'story/likeSubmit': like,
} satisfies Partial<Handlers>
