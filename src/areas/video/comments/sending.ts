import { sendOnce } from '@/common/data/sendOnce'
import { request, type Id } from '@/config/request'
import { session } from '@/config/session'
import type { ShownVideo } from '../player/video'
import { showReplies, type ShownComment, type Thread } from './thread'

interface Draft {
  content: string
  /** The comment that it replies to. */
  parent?: ShownComment
}

/** Returns the function that sends a comment or a reply once and shows it on top. */
export function commentSender(video: ShownVideo, comments: Thread) {
  const threadOf = ({ parent }: Draft) => parent?.replyList ?? comments
  /**
   * What was shown before the last try: a comment whose answer was lost is none of these. Undefined for replies that
   * weren't open: there an older one with the same words counts too, since nobody needs to say them twice.
   */
  let knownIds: Set<string> | undefined

  function commentPush(draft: Draft, video_comments_id: Id) {
    const { nickname = '', avatar = '' } = session.user ?? {}
    const { content, parent } = draft
    const comment = { video_comments_id, content, nickname, avatar, createtime: '刚刚', likenum_int: 0, is_like: false }
    threadOf(draft).add(comment)
    const counted = parent ?? video
    counted.commentnum++
    if (parent) showReplies(parent)
  }

  return sendOnce<Draft>({
    async send(draft) {
      const { pid, rows, loaded } = threadOf(draft)
      knownIds = loaded ? new Set(rows.map(comment => String(comment.video_comments_id))) : undefined
      const reply = await request('video/addComment', { id: video.id, pid, content: draft.content })
      if (reply.code === 200) commentPush(draft, reply.data.id)
      return reply
    },
    async find(draft) {
      const found = await threadOf(draft).findAtHost(
        ({ video_comments_id, nickname, content }) =>
          !knownIds?.has(String(video_comments_id)) &&
          nickname === session.user?.nickname &&
          content.trim() === draft.content.trim(),
        1,
      )
      if (found) commentPush(draft, found.video_comments_id)
      return found
    },
    isSame: (earlier, draft) => threadOf(earlier).pid === threadOf(draft).pid && earlier.content === draft.content,
  })
}
