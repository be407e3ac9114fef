import type { Update } from '@/common/im/contract'
import type { Connection } from '../../core/sockets'
import { accountStateOf, type StoredMessage, type Participant } from './store'
import { conversationFor, messageFor } from './views'

/** Whose call is being handled: what it did comes to him as the answer. */
export const caller = { line: undefined as Connection | undefined }

/** What happened to a message, to all phones of an account, and to those that come back later. */
export function pushMessage(account: string, what: NonNullable<Update['what']>, kept: StoredMessage) {
  const { log, lines } = accountStateOf(account)
  if (!log) return
  log.push({ what, kept })
  if (!lines.size) return
  const conversation = conversationFor(account, kept.chat.participants.get(account)!)
  const message = messageFor(account, kept)
  for (const line of lines)
    line.send({ at: log.length, news: line === caller.line ? { conversation } : { what, message, conversation } })
}

export function pushUpdate(account: string, news: Update) {
  const { log, lines } = accountStateOf(account)
  for (const line of lines) line.send({ at: log!.length, news })
}
export const pushConversation = (account: string, seat: Participant) =>
  pushUpdate(account, { conversation: conversationFor(account, seat) })
