import { computed, reactive, ref, toValue, type MaybeRefOrGetter } from 'vue'
import { keptText } from '@/common/data/keptText'
import { usePagedList, type ListOptions } from '@/common/data/list'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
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

  const subject = () => subjectOf(toValue(thread))
  const text = keptText(subject)
  const maxLength = computed(() => maxLengths[toValue(thread).type_key])
  /** Whether `<CommentComposer>` is open. */
  const isWriting = ref(false)

  const addComment = sendOnce(
    (sent: Thread & { content: string }) => request(`${hostOf(sent)}/commentAdd`, sent),
    subject,
  )
  let sentAt = -Infinity
  const { submit: send } = useSubmit(
    async () => {
      if (!text.value && performance.now() - sentAt < impatience) return
      const sent = { ...toValue(thread), content: text.value }
      const fault = faultOf(sent, sent.content)
      if (fault) return toast(fault)
      await accepted(addComment(sent).finally(loading()))
      keptText(subjectOf(sent)).value = ''
      sentAt = performance.now()
      isWriting.value = false
      onSent?.()
      void list.reload()
    },
    { onLost: list.reload },
  )

  return reactive({ list, total, like, text, maxLength, isWriting, send })
}
