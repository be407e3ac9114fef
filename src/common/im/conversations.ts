import { computed, shallowRef } from 'vue'
import { emitImEvent } from './events'
import type { Conversation } from './types'

/** Ordered by last change. */
const all = new Map<string, Conversation>()

/** Pinned ones first, then by their last message. */
export const conversations = shallowRef<Conversation[]>([])
export const unread = computed(() => conversations.value.reduce((sum, { unreadCount }) => sum + unreadCount, 0))

const lastTime = ({ lastMessage }: Conversation) => lastMessage?.lastTime ?? 0

function show() {
  const before = unread.value
  conversations.value = [...all.values()]
    .reverse()
    .sort((a, b) => Number(b.isPinned) - Number(a.isPinned) || lastTime(b) - lastTime(a))
  emitImEvent('conversations', conversations.value)
  if (unread.value !== before) emitImEvent('unread', unread.value)
}

export function startConversations(list: Conversation[]) {
  all.clear()
  for (const conversation of list) all.set(conversation.conversationID, conversation)
  show()
}

export function updateConversations(changes: Map<string, Conversation | undefined>) {
  for (const [id, conversation] of changes) {
    all.delete(id)
    if (conversation) all.set(id, conversation)
  }
  show()
}
