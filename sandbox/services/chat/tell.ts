import type { News } from '@/common/im/contract'
import type { Line } from '../../core/sockets'
import { accountStateOf, type Kept, type Seat } from './store'
import { conversationFor, messageFor } from './views'

/** Whose call is being handled: what it did comes to him as the answer. */
export const speaker = { line: undefined as Line | undefined }

/** What happened to a message, to all phones of an account, and to those that come back later. */
export function tellMessage(account: string, what: NonNullable<News['what']>, kept: Kept) {
  const { log, lines } = accountStateOf(account)
  if (!log) return
  log.push({ what, kept })
  if (!lines.size) return
  const conversation = conversationFor(account, kept.chat.seats.get(account)!)
  const message = messageFor(account, kept)
  for (const line of lines)
    line.send({ at: log.length, news: line === speaker.line ? { conversation } : { what, message, conversation } })
}

export function tell(account: string, news: News) {
  const { log, lines } = accountStateOf(account)
  for (const line of lines) line.send({ at: log!.length, news })
}
export const tellConversation = (account: string, seat: Seat) =>
  tell(account, { conversation: conversationFor(account, seat) })
