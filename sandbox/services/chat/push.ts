import type { Update } from '@/common/im/contract'
import type { Connection } from '../../core/sockets'
import { accountStateOf, type StoredMessage, type Participant } from './store'
import { conversationFor, messageFor } from './views'

/** The connection whose call is being handled. It gets the result in the reply rather than as a push. */
export const caller = { connection: undefined as Connection | undefined }

/** Pushes a message event to all of an account's connections, and logs it for clients that reconnect. */
export function pushMessage(account: string, what: NonNullable<Update['what']>, stored: StoredMessage) {
  const { log, connections } = accountStateOf(account)
  if (!log) return
  log.push({ what, stored })
  if (!connections.size) return
  const conversation = conversationFor(account, stored.chat.participants.get(account)!)
  const message = messageFor(account, stored)
  for (const connection of connections)
    connection.send({
      at: log.length,
      news: connection === caller.connection ? { conversation } : { what, message, conversation },
    })
}

export function pushUpdate(account: string, news: Update) {
  const { log, connections } = accountStateOf(account)
  for (const connection of connections) connection.send({ at: log!.length, news })
}
export const pushConversation = (account: string, participant: Participant) =>
  pushUpdate(account, { conversation: conversationFor(account, participant) })
