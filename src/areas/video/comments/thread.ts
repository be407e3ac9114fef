import { computed, reactive, shallowRef, toRef } from 'vue'
import { usePagedList } from '@/common/data/list'
import { uniqueBy } from '@/common/data/unique'
import { request, Unanswered, type Id } from '@/config/request'
import { page_size } from '../lists'
import type { VideoComment } from './api'

/** The comments of a video, or the replies to one comment. */
export interface Thread {
  /** The comment that its rows reply to; empty for a video's own thread. */
  readonly pid: Id
  readonly rows: ShownComment[]
  readonly state: 'idle' | 'loading' | 'end' | 'failed'
  readonly loaded: number
  more: () => Promise<void>
  /** Empties it and loads its first page. */
  reset: () => Promise<void>
  /** Puts what the user has just sent on top. */
  add: (comment: VideoComment) => void
  /** Searches the host's pages, without changing the rows. Rejects if the host doesn't tell. */
  findAtHost: (fits: (comment: VideoComment) => boolean) => Promise<VideoComment | undefined>
}

export interface ShownComment extends VideoComment {
  commentnum: number
  /** Its replies are open. */
  show: boolean
  replyList: Thread
}

export function createThread(videoId: Id, pid: Id = ''): Thread {
  const ask = (page: number) =>
    request(
      'video/getVideoCommentsListById',
      { id: videoId, video_comments_id: pid || undefined, page_size, page },
      { isReturn: 1 },
    )
  const readComment = (comment: VideoComment): ShownComment =>
    reactive({
      ...comment,
      likenum_int: comment.likenum_int || 0,
      commentnum: comment.commentnum || 0,
      show: false,
      replyList: createThread(videoId, comment.video_comments_id),
    })

  const list = usePagedList(
    async page => {
      const { data, ...reply } = await ask(page)
      return { ...reply, data: data && { ...data, data: (data.data ?? []).map(readComment) } }
    },
    { once: true, immediate: false, pullDown: false, silent: true, stopsAtEnd: true },
  )
  const added = shallowRef<ShownComment[]>([])

  async function findAtHost(fits: (comment: VideoComment) => boolean) {
    for (let page = 1; ; page++) {
      const { code, data } = await ask(page)
      if (code !== 200) throw new Unanswered('failed')
      const found = data?.data?.find(fits)
      if (found || !(page < data?.last_page)) return found
    }
  }

  return reactive({
    pid,
    rows: computed(() => uniqueBy([...added.value, ...list.rows], comment => comment.video_comments_id)),
    state: toRef(() => list.state),
    loaded: toRef(() => list.loaded),
    more: list.more,
    reset() {
      added.value = []
      return list.reset()
    },
    add: (comment: VideoComment) => void (added.value = [readComment(comment), ...added.value]),
    findAtHost,
  })
}

/** Opens a comment's replies, and loads their first page if it isn't there yet. */
export function showReplies(comment: ShownComment) {
  comment.show = true
  if (!comment.replyList.loaded) void comment.replyList.more()
}
