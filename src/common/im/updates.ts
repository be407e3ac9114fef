import type { ConversationPage, Update } from './contract'
import { beginConversations, resumeConversations, updateConversations } from './conversations'
import { emitImEvent } from './events'
import { restartFriends, resumeFriends, updateFriends } from './friends'
import { forgetUnsent } from './outbox'
import { findRecord, upsertRecord } from './records'
import type { Conversation, Friend, Message } from './types'

/*
 * Updates are delivered in batches: the first at once, further ones ten times a second. This keeps pages responsive in
 * a busy chat.
 */
let queue: Update[] = []
let timer: ReturnType<typeof setTimeout> | undefined
let lastTime = -Infinity

export function queueUpdate(news: Update) {
  queue.push(news)
  timer ??= setTimeout(flushUpdates, Math.max(0, lastTime + 100 - performance.now()))
}

export function flushUpdates() {
  clearTimeout(timer)
  timer = undefined
  if (!queue.length) return
  lastTime = performance.now()
  const batch = queue
  queue = []
  const messages: Record<NonNullable<Update['what']>, Message[]> = { received: [], modified: [], changed: [] }
  const conversations = new Map<string, Conversation | undefined>()
  const friends = new Map<string, Friend | undefined>()
  const subjects = new Set<NonNullable<Update['about']>>()
  for (const { what, message, conversation, gone, friend, formerFriend, about } of batch) {
    if (message) {
      // A message sent from this phone whose receipt was lost: it was delivered after all.
      const isOwn = what === 'received' && findRecord(message.ID)
      messages[isOwn ? 'changed' : what!].push(upsertRecord(message))
      if (isOwn) forgetUnsent(message)
    }
    if (conversation) conversations.set(conversation.conversationID, conversation)
    if (gone) conversations.set(gone, undefined)
    if (friend) friends.set(friend.userID, friend)
    if (formerFriend) friends.set(formerFriend, undefined)
    if (about) subjects.add(about)
  }
  for (const what of ['received', 'modified', 'changed'] as const)
    if (messages[what].length) emitImEvent(what, messages[what])
  if (conversations.size) updateConversations(conversations)
  const gone = [...conversations.keys()].filter(id => !conversations.get(id))
  if (gone.length) emitImEvent('gone', gone)
  if (friends.size) updateFriends(friends)
  for (const about of subjects) emitImEvent(about)
}

/** Called at each login. A page begins the conversations; without one, what this phone has missed has come before. */
export function applyLoginReply(first: ConversationPage | null, isReturn: boolean) {
  flushUpdates()
  if (first) beginConversations(first)
  else resumeConversations()
  if (first && isReturn) {
    // The service no longer knows what has changed.
    restartFriends()
    emitImEvent('friends')
    emitImEvent('groups')
    emitImEvent('gap')
  } else resumeFriends()
  emitImEvent('ready')
}
