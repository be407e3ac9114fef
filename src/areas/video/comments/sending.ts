import { sendOnce } from '@/common/data/sendOnce'
import { accepted, request, type Id } from '@/config/request'
import { session } from '@/config/session'
import type { ShownVideo } from '../player/video'
import { showReplies, type ShownComment, type Thread } from './thread'

interface Draft {
  content: string
  /** The comment that it replies to. */
  parent?: ShownComment
}

/** Returns the function that sends a comment or a reply and shows it on top. `subject` is that of the typed text. */
export function commentSender(video: ShownVideo, comments: Thread, subject: () => string) {
  const threadOf = (parent?: ShownComment) => parent?.replyList ?? comments
  const add = sendOnce(
    (pid: Id, content: string) => request('video/addComment', { id: video.id, pid, content }),
    subject,
  )
  function commentPush(video_comments_id: Id, { content, parent }: Draft) {
    const { nickname = '', avatar = '' } = session.user ?? {}
    const comment = { video_comments_id, content, nickname, avatar, createtime: '刚刚', likenum_int: 0, is_like: false }
    threadOf(parent).add(comment)
    const counted = parent ?? video
    counted.commentnum++
    if (parent) showReplies(parent)
  }
  return async (draft: Draft) => {
    const { id } = await accepted(add(threadOf(draft.parent).pid, draft.content))
    commentPush(id, draft)
  }
}
