import { ref, shallowRef } from 'vue'
import { call } from './connection'
import type { ConversationPage } from './contract'
import { emitImEvent } from './events'
import { pageReader } from './pageReader'
import type { Conversation } from './types'

/** Pinned ones first, then by their last message. The oldest may still be on their way. */
export const conversations = shallowRef<Conversation[]>([])
/** Of all conversations, also of those on their way. */
export const unread = ref(0)

/** They outlast a logout, so that the same account's next login only brings what has changed. */
let all: Conversation[] = []
let unreadOnTheirWay = 0

const lastTime = ({ lastMessage }: Conversation) => lastMessage?.lastTime ?? 0

function publish(rows: Conversation[], count: number) {
  const before = unread.value
  conversations.value = rows
  unread.value = count
  emitImEvent('conversations', rows)
  if (count !== before) emitImEvent('unread', count)
}

/** Those whose last messages are of the same second stay as given. */
function show(rows: Conversation[]) {
  all = rows.sort((a, b) => Number(b.isPinned) - Number(a.isPinned) || lastTime(b) - lastTime(a))
  publish(
    all,
    all.reduce((sum, { unreadCount }) => sum + unreadCount, unreadOnTheirWay),
  )
}

const pages = pageReader(
  next => call('getConversationList', { next }),
  (page: ConversationPage) => {
    const known = new Set(all.map(({ conversationID }) => conversationID))
    unreadOnTheirWay = page.unreadAfter
    show([...all, ...page.conversations.filter(({ conversationID }) => !known.has(conversationID))])
  },
)

export function beginConversations(first: ConversationPage) {
  all = []
  pages.begin(first)
}

export function resumeConversations() {
  show([...all])
  void pages.resume()
}

export const hideConversations = () => publish([], 0)

export function updateConversations(changes: Map<string, Conversation | undefined>) {
  const changed = [...changes.values()].filter(conversation => !!conversation).reverse()
  show([...changed, ...all.filter(({ conversationID }) => !changes.has(conversationID))])
}
