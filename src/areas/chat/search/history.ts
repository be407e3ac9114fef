import { computed, watchEffect } from 'vue'
import { im, type Message } from '@/common/im'
import { chatHistory, type ChatHistory } from '@/common/im/chatHistory'
import { formatDateTime, timeStampToIsToday } from '@/common/imTools'
import { parseRecord } from '@/common/data/parse'
import { loading } from '@/kit/dialogs'
import { openPage, usePage } from '@/kit/pages'
import { readContent, type Content, type Kind } from '../messages/content'
import { messagePreview } from '../messages/previews'

export interface Found<K extends Kind = Kind> {
  message: Message
  content: Content<K>
}

/** The history that a search page looks at. The page is masked while it loads, but not while it waits for a connection. */
export function useSearchedHistory({ source, cid = '' }: { source?: string; cid?: string }) {
  const page = usePage()
  const history = chatHistory((source === 'group' ? 'GROUP' : 'C2C') + cid)
  watchEffect(onCleanup => page.shown && im.isReady && !history.isCompleted && onCleanup(loading()))
  return history
}

const cardsWithJson = ['share', 'merge', 'quote', 'redBag']
const isBrokenCard = ({ type, payload }: Message) =>
  type === 'TIMCustomElem' && cardsWithJson.includes(payload.data) && !parseRecord(payload.extension)

/** The messages of one kind, newest first. */
export const messagesOfKind = <K extends Kind>(history: ChatHistory, kind: K) =>
  computed(() =>
    history.msgListSearch
      .map(message => ({ message, content: readContent(message) }))
      .filter((found): found is Found<K> & { content: Content } => found.content?.kind === kind)
      .filter(({ message }) => !isBrokenCard(message)),
  )

/** What the calendar and a member's messages list: what people said, without votes, relay lists and system lines. */
export const isListed = (message: Message) => messagePreview(message) !== undefined && !isBrokenCard(message)

/** The time of day for a message of today, else its date. */
export function timeFormat({ time }: Message) {
  return formatDateTime(time * 1000, timeStampToIsToday(time * 1000) ? 'H:i:s' : 'Y-m-d')
}

export function openConversationAt({ conversationType, flow, from, to, time, sequence }: Message) {
  return conversationType === 'GROUP'
    ? openPage('pages/chat/groupChat/chatSearch', { id: to, sequence })
    : openPage('pages/chat/chat/chatSearch', { username: flow === 'in' ? from : to, time })
}
