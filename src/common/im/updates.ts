import type { Update, LoginReply } from './contract'
import { startConversations, updateConversations } from './conversations'
import { emitImEvent } from './events'
import { forgetUnsent } from './outbox'
import { findRecord, upsertRecord } from './records'
import type { Conversation, Message } from './types'

/*
 * Updates are delivered in batches: the first at once, further ones ten times a second. This keeps pages responsive in
 * a busy chat.
 */
let queue: Update[] = []
let timer: ReturnType<typeof setTimeout> | undefined
let lastTime = 0

export function queueUpdate(news: Update) {
  queue.push(news)
  timer ??= setTimeout(flushUpdates, Math.max(0, lastTime + 100 - Date.now()))
}

export function flushUpdates() {
  clearTimeout(timer)
  timer = undefined
  if (!queue.length) return
  lastTime = Date.now()
  const batch = queue
  queue = []
  const messages: Record<NonNullable<Update['what']>, Message[]> = { received: [], modified: [], changed: [] }
  const conversations = new Map<string, Conversation | undefined>()
  const subjects = new Set<NonNullable<Update['about']>>()
  for (const { what, message, conversation, gone, about } of batch) {
    if (message) {
      // A message sent from this phone whose receipt was lost: it was delivered after all.
      const isOwn = what === 'received' && findRecord(message.ID)
      messages[isOwn ? 'changed' : what!].push(upsertRecord(message))
      if (isOwn) forgetUnsent(message)
    }
    if (conversation) conversations.set(conversation.conversationID, conversation)
    if (gone) conversations.set(gone, undefined)
    if (about) subjects.add(about)
  }
  for (const what of ['received', 'modified', 'changed'] as const)
    if (messages[what].length) emitImEvent(what, messages[what])
  if (conversations.size) updateConversations(conversations)
  for (const about of subjects) emitImEvent(about)
}

/** Called after the first login and after each reconnect. */
export function applyLoginReply({ conversations, missed }: LoginReply, isReturn: boolean) {
  for (const news of missed) queueUpdate(news)
  if (isReturn) for (const about of ['friends', 'groups'] as const) queueUpdate({ about })
  flushUpdates()
  startConversations(conversations)
  emitImEvent('ready')
}
