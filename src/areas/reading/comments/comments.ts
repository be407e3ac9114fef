import { computed, reactive, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { keptText } from '@/common/data/keptText'
import { usePagedList, type ListOptions } from '@/common/data/list'
import { findNewRow } from '@/common/data/newRows'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { session } from '@/config/session'
import { loading, toast } from '@/kit/dialogs'
import type { Comment, Thread } from './api'
import { sendLike, withOneMoreLike } from './likes'

/** For so long after a comment has gone out, a tap on "发表" isn't meant for the emptied field. In ms. */
const impatience = 1100

/** A chapter's comments have no limit. */
const maxLengths = { section: undefined, book: 200, story: 200 }

const hostOf = ({ type_key }: Thread) => (type_key === 'story' ? 'story' : 'book')
const readPage = (thread: Thread, page: number) =>
  request(`${hostOf(thread)}/commentIndex`, { page, ...thread }, { isReturn: 1 })

/** Names a thread. */
const subjectOf = ({ type_key, type_val, parent_id = '' }: Thread) => `${type_key} ${type_val} ${parent_id}`

interface Draft {
  thread: Thread
  content: string
  /** The comments that were there before it was sent. Undefined while they couldn't be read. */
  earlier?: Comment[]
}

/** The comment that a draft has become, although its answer was lost. A row names its writer by nickname only. */
const findSent = ({ thread, content, earlier }: Draft) =>
  findNewRow(
    () => readPage(thread, 1),
    earlier,
    row => row.user.nickname === session.user?.nickname && row.content.trim() === content.trim(),
  )

/** Only a story's comments are checked here; about the others the host decides. */
function faultOf({ type_key }: Thread, content: string) {
  if (type_key !== 'story') return undefined
  if (!content) return '请输入评论内容'
  return content.length > maxLengths.story ? '评论内容不得大于200字' : undefined
}

interface CommentOptions extends ListOptions<Comment> {
  /** Runs when the host has a new comment. The list reloads by itself. */
  onSent?: () => unknown
}

export type Comments = ReturnType<typeof useComments>

/** A thread's comments with their likes, and the comment that the user is writing. */
export function useComments(thread: MaybeRefOrGetter<Thread>, { onSent, ...options }: CommentOptions = {}) {
  const list = usePagedList<Comment>(page => readPage(toValue(thread), page), options)
  const total = computed(() => list.fields?.total || 0)

  async function like(row: Comment) {
    const isCounted = await sendLike({ type_key: `${toValue(thread).type_key}_comment`, type_val: row.id })
    if (isCounted) list.patch(row, { like_count: withOneMoreLike(row).like_count })
  }

  const text = keptText(() => subjectOf(toValue(thread)))
  const maxLength = computed(() => maxLengths[toValue(thread).type_key])
  /** Whether `<CommentComposer>` is open. */
  const isWriting = ref(false)

  const deliver = sendOnce<Draft>({
    send: ({ thread, content }) => request(`${hostOf(thread)}/commentAdd`, { ...thread, content }),
    find: findSent,
    isSame: (lost, draft) => lost.content === draft.content && subjectOf(lost.thread) === subjectOf(draft.thread),
  })
  let sentAt = -Infinity
  const { submit: send } = useSubmit(async () => {
    if (!text.value && performance.now() - sentAt < impatience) return
    const draft = { thread: toValue(thread), content: text.value, earlier: list.loaded ? list.rows : undefined }
    const fault = faultOf(draft.thread, draft.content)
    if (fault) return toast(fault)
    await accepted(deliver(draft).finally(loading()))
    keptText(subjectOf(draft.thread)).value = ''
    sentAt = performance.now()
    isWriting.value = false
    onSent?.()
    void list.reload()
  })

  return reactive({ list, total, like, text, maxLength, isWriting, send })
}
