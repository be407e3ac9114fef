import { session } from '@/config/session'
import type { LocalFile } from '@/kit/device'
import { isText, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { app } from '../app'
import { upsertRecord } from './records'
import type { Message } from './types'

declare module '@/kit/storage' {
  interface Stored {
    /** The outbox: messages that haven't been delivered. */
    unsent: Message[]
  }
}

/** Each message's files that haven't been uploaded yet. */
export const localFiles = new WeakMap<Message, LocalFile[]>()

const messageShape = recordWith({
  ID: isText,
  conversationID: isText,
  type: isText,

  payload: recordWith(),
})

const outbox = new Map<string, Message>()
const save = () =>
  storage.set(
    'unsent',
    [...outbox.values()].filter(message => !localFiles.has(message)),
  )

/** Restores unsent messages after a restart, marked as failed so that they can be resent. */
export function readOutbox() {
  outbox.clear()
  for (const message of storage.get('unsent', listOf(messageShape)) ?? [])
    outbox.set(message.ID, upsertRecord({ ...message, status: 'fail' }))
}
readOutbox()

/** The user's chat account. Until the host has named it after a login, it is derived from his id. */
export const ownAccount = () => (session.user ? (session.user.im ?? app.chatPrefix + session.user.id) : '')

export const isUnsent = ({ ID }: Message) => outbox.has(ID)
export const unsentIn = (conversationID: string) =>
  [...outbox.values()].filter(message => message.conversationID === conversationID && message.from === ownAccount())

export function keepUnsent(message: Message) {
  outbox.set(message.ID, message)
  save()
}
export function forgetUnsent({ ID }: Message) {
  if (outbox.delete(ID)) save()
}
