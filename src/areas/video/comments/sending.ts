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
  const add = sendOnce(
    (pid: Id, content: string) => request('video/addComment', { id: video.id, pid, content }),
    subject,
  )
  return async ({ content, parent }: Draft) => {
    const thread = parent?.replyList ?? comments
    const { id: video_comments_id } = await accepted(add(thread.pid, content))
    const { nickname = '', avatar = '' } = session.user ?? {}
    thread.add({ video_comments_id, content, nickname, avatar, createtime: '刚刚', likenum_int: 0, is_like: false })
    const counted = parent ?? video
    counted.commentnum++
    if (parent) showReplies(parent)
  }
}
