/*
 * Holds the header and lines of a relay list during editing and sends them to a group. `send`
 * keeps a fixed order: check the lines, let the caller's `changesOf` turn them into what is sent,
 * store that, post the card, close the page. The card comes after the storing because it needs the
 * id from the reply.
 */
import { reactive, ref } from 'vue'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, Unanswered, type Api } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { postRelay } from '../groups/cards'
import type { RelayEntry, RelayHeader } from './api'
import { headerOf, newLine, withoutDuplicates, type Line } from './lines'

export interface RelayChanges {
  content: RelayEntry[]
  source_id?: string | number
}
interface RelayOptions {
  gid: string
  source?: string
  /** What to send for the checked lines. */
  changesOf: (lines: Line[], header: RelayHeader) => RelayChanges | Promise<RelayChanges>
  /** A new list, which could stand twice in the conversation. */
  isStart?: boolean
}
export type RelayDraft = ReturnType<typeof useRelayDraft>

/** The state of a `RelayEditor`, and its sending. */
export function useRelayDraft({ gid, source, changesOf, isStart }: RelayOptions) {
  const page = usePage()
  const { id: userId = '', nickname = '' } = session.user ?? {}
  const header = reactive<RelayHeader>({ title: '', intro: '', example: '' })
  const lines = ref<Line[]>([])

  // A `uid` may be a number or a string, so both sides are compared as text: 7 and "7" are the
  // same writer.
  const isOwn = ({ uid }: Pick<Line, 'uid'>) => String(uid) === String(userId)
  const add = () => void lines.value.push(newLine(nickname, userId))
  function remove(line: Line) {
    // A loaded line is only flagged and stays in `lines`, so `changesOf` can still learn of the
    // deletion. A line added here is unknown elsewhere and simply goes.
    if (line.loaded) line.isDeleted = true
    else lines.value = lines.value.filter(({ key }) => key !== line.key)
  }

  async function checkedLines() {
    if (lines.value.some(({ content }) => !content)) return void toast('请填写完整接龙内容')
    const kept = withoutDuplicates(lines.value)
    if (!kept.length) return void toast('请填写接龙内容')
    const question = { content: '重复内容将不再计入接龙结果', ok: '继续发送', cancel: '返回编辑' }
    // Equal lengths mean that no duplicate was dropped, so nothing is asked. With 5 lines and 4
    // kept the user decides, and a refusal gives undefined.
    return kept.length === lines.value.length || (await modal(question)) ? kept : undefined
  }

  async function storeList(changes: Api['chat_msg/add']['send']) {
    const reply = await request('chat_msg/add', changes, { json: true })
    // Without its id there is no card to post, although the host may have stored the list.
    if (reply.code === 200 && !reply.data) throw new Unanswered('failed')
    return reply
  }
  const store = isStart ? sendOnce(storeList) : storeList
  const { submit: send } = useSubmit(
    async () => {
      const kept = await checkedLines()
      // The user has already seen a message or chosen to go on editing, so this ends quietly with
      // the draft as it was.
      if (!kept) return
      const changes = await changesOf(kept, header)
      const fields = { receive_type: 1, receive_id: gid, source: 'relay', title: header.title, ...changes } as const
      const { chat_msg_id: id, chat_msg } = await accepted(store(fields).finally(loading()))
      // The card shows the list from the reply, not the draft; a reply without content gives an
      // empty list.
      const list = chat_msg?.content ?? []
      postRelay(gid, { id, ...headerOf(list, header), list }, source)
      await page.close()
    },
    { input: () => [header, lines.value] },
  )

  return reactive({ header, lines, isOwn, add, remove, send })
}
