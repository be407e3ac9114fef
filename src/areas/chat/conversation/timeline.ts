import { createEventHook } from '@vueuse/core'
import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { throttle } from '@/common/app/timers'
import { im, type Message } from '@/common/im'
import { TXIM } from '@/common/tim'
import { onShow } from '@/kit/pages'
import type { ChatTarget } from '../messages/api'
import { readContent } from '../messages/content'
import { msgKeepList } from '../messages/kinds'
import { conversationIdOf, conversationTypeOf } from '../messages/make'
import { byPosition, setSingItem, timeLabel, type Row } from './rows'

/** The message that a search has found: by its second with one person, by its number in a group. */
export type Found = { time: number } | { sequence: number }

export type Timeline = ReturnType<typeof useTimeline>

const batchSize = 15
/** A first page with fewer rows is followed by one more. */
const enoughRows = 10
/** A group loads this many rows from the found message on; the rest comes at the bottom of the list. */
const firstGroupRows = 50

const ignore = () => {}

/** The list of conversations shows and sorts a new group by this message until somebody writes. */
const foundsGroup = ({ type, payload }: Message) => type === 'TIMCustomElem' && payload.data === 'group_create'

/** The loaded stretch of a conversation: from its newest message back, or around a found one. */
export function useTimeline(target: ChatTarget, found?: Found) {
  const conversationID = conversationIdOf(target)
  const msgList = shallowRef<Row[]>([])
  const listed = new Set<string>()

  /** Older rows come from before a cursor (empty: the newest page), or from a place back. */
  let older: { nextReqMessageID: string } | Found = found ? before(found) : { nextReqMessageID: '' }
  /** Where newer rows come from. Undefined: the list reaches the newest message. */
  let newer = found
  /** Rises when the list starts anew at the newest page: replies for the stretch before are dropped. */
  let stretch = 0

  const isCompleted = ref(false)
  const isHistoryLoading = ref(false)
  const hasAnswered = ref(false)
  const hasFailed = ref(false)
  /** There is nothing to show, because the service can't be reached. Once it is back, the rows come by themselves. */
  const failed = computed(() => hasFailed.value && !msgList.value.length)
  let isNewerLoading = false
  /** Received and not listed yet. What arrives while a newer batch is on its way may be missing from that batch. */
  const arrived: Message[] = []
  const received = createEventHook<void>()
  const sent = createEventHook<void>()
  // The first message shows at once. A flood is drawn three times a second, which leaves time for typing.
  const listArrived = throttle(() => {
    if (!newer && add(arrived.splice(0))) void received.trigger()
  }, 333)

  /** Lists the messages that this conversation keeps, once each, and deletes nearly all others. */
  function add(messages: Message[]) {
    const rows: Row[] = []
    const unknown: Message[] = []
    let previous = msgList.value.at(-1)?.message.time
    for (const message of messages) {
      const content = readContent(message)
      if (foundsGroup(message)) continue
      if (!msgKeepList(content, conversationTypeOf(target))) unknown.push(message)
      else if (!message.isDeleted && !listed.has(message.ID)) {
        listed.add(message.ID)
        rows.push(setSingItem(message, content, previous))
        previous = message.time
      }
    }
    if (unknown.length) im.deleteMessage(unknown).catch(ignore)
    if (rows.length) msgList.value = [...msgList.value, ...rows].sort(byPosition)
    return rows.length
  }

  function keepOnly(stays: (message: Message) => boolean) {
    for (const { message } of msgList.value) if (!stays(message)) listed.delete(message.ID)
    msgList.value = msgList.value.filter(({ message }) => stays(message)).sort(byPosition)
  }

  async function hop(from: Found, direction: 0 | 1) {
    const batch = await im.getMessageListHopping({ conversationID, count: batchSize, direction, ...from })
    const next = 'time' in from ? { time: batch.nextMessageTime } : { sequence: batch.nextMessageSequence }
    return { ...batch, next }
  }

  async function pageBefore(nextReqMessageID = '') {
    const page = await im.getMessageList({ conversationID, ...(nextReqMessageID && { nextReqMessageID }) })
    return { ...page, next: { nextReqMessageID: page.nextReqMessageID } }
  }

  /** One page further back. A failure leaves the rows as they are, and the next call asks again. */
  async function loadHistory() {
    if (isHistoryLoading.value || isCompleted.value) return
    const mine = stretch
    isHistoryLoading.value = true
    hasFailed.value = false
    const asked = 'nextReqMessageID' in older ? pageBefore(older.nextReqMessageID) : hop(older, 0)
    const page = await asked.catch(ignore)
    isHistoryLoading.value = false
    hasAnswered.value = true
    hasFailed.value = !page
    if (!page || mine !== stretch) return
    older = page.next
    isCompleted.value = page.isCompleted
    add(page.messageList)
  }

  const hasEnoughNewer = () => !!found && target.type === 'group' && msgList.value.length >= firstGroupRows

  async function loadNewer() {
    if (isNewerLoading) return
    isNewerLoading = true
    hasFailed.value = false
    while (newer) {
      const batch = await hop(newer, 1).catch(ignore)
      hasFailed.value = !batch
      if (!batch || !newer) break
      newer = batch.isCompleted ? undefined : batch.next
      add(batch.messageList)
      if (hasEnoughNewer()) break
    }
    if (newer) arrived.length = 0
    else if (arrived.length) void listArrived()
    isNewerLoading = false
  }

  /** Gives up the stretch around the found message for the newest page, if there is a gap between the two. */
  async function reachNewest() {
    if (!newer) return
    const page = await pageBefore().catch(ignore)
    if (!page || !newer) return
    stretch++
    newer = undefined
    older = page.next
    isCompleted.value = page.isCompleted
    const first = page.messageList[0]?.sequence ?? 0
    keepOnly(({ sequence }) => !sequence || sequence >= first)
    add(page.messageList)
  }

  const lacksFirstPage = () => 'nextReqMessageID' in older && !older.nextReqMessageID && !isCompleted.value

  async function getMsgList() {
    if (newer) return loadNewer()
    await loadHistory()
    if (!lacksFirstPage() && msgList.value.length < enoughRows) await loadHistory()
  }

  const markRead = () => void TXIM.setMsgRead(conversationID).catch(ignore)
  const isHere = (message: Message) => message.conversationID === conversationID

  im.on('received', messages => {
    const here = messages.filter(isHere)
    if (!here.length) return
    markRead()
    if (!newer || isNewerLoading) arrived.push(...here)
    void listArrived()
  })
  im.on('sent', message => {
    // Signals, such as those of a live room, are not the page's to show or to delete.
    if (!isHere(message) || !msgKeepList(readContent(message), conversationTypeOf(target))) return
    add([message])
    void sent.trigger()
  })
  im.on('modified', messages =>
    msgList.value.forEach((row, at, rows) => {
      if (messages.includes(row.message)) row.timeFormat = timeLabel(row.message.time, rows[at - 1]?.message.time)
    }),
  )
  im.on('changed', messages => messages.some(isHere) && keepOnly(({ isDeleted }) => !isDeleted))
  im.on('ready', () => (lacksFirstPage() || (newer && !hasEnoughNewer())) && getMsgList())
  im.on('gap', () => {
    if (newer || lacksFirstPage()) return
    // The latest known ones are read again: they may have been recalled in the meantime.
    const known = msgList.value.filter(({ message }) => message.sequence)
    const from = (known.at(-batchSize) ?? known[0])?.message
    newer = target.type === 'group' ? { sequence: from?.sequence ?? 1 } : { time: from?.time ?? 0 }
    markRead()
    return loadNewer()
  })
  onScopeDispose(() => (newer = undefined)) // ends `loadNewer`
  onShow(markRead)

  void TXIM.login()
  void getMsgList()

  return reactive({
    msgList,
    failed,
    load: getMsgList,
    /** Undefined until the first page has been answered. */
    msgLoadStatus: computed(() => {
      if (failed.value || (!found && !hasAnswered.value)) return undefined
      return isHistoryLoading.value ? 'loading' : isCompleted.value ? 'noMore' : 'more'
    }),
    /** False while newer messages than the last row remain to be loaded. */
    get hasNewest() {
      return !newer
    },
    loadHistory,
    loadNewer,
    reachNewest,
    onReceived: received.on,
    onSent: sent.on,
  })
}

const before = (found: Found): Found => ('time' in found ? { time: found.time - 1 } : { sequence: found.sequence - 1 })
