import { session } from '@/config/session'
import type { LocalFile } from '@/kit/device'
import { isText, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { upsertRecord } from './records'
import type { Message } from './types'

declare module '@/kit/storage' {
  interface Stored {
    /** What was written and hasn't reached anybody. */
    unsent: Message[]
  }
}

/** Files that are still only on this phone, for the message that will carry them. */
export const localFiles = new WeakMap<Message, LocalFile[]>()

const messageShape = recordWith({
  ID: isText,
  conversationID: isText,
  type: isText,

  payload: recordWith(),
})

const box = new Map<string, Message>()
const save = () =>
  storage.set(
    'unsent',
    [...box.values()].filter(message => !localFiles.has(message)),
  )

/** After a new start, too, everybody finds what he had written, to be sent again. */
export function readOutbox() {
  box.clear()
  for (const message of storage.get('unsent', listOf(messageShape)) ?? [])
    box.set(message.ID, upsertRecord({ ...message, status: 'fail' }))
}
readOutbox()

export const isUnsent = ({ ID }: Message) => box.has(ID)
export const unsentIn = (conversationID: string) =>
  [...box.values()].filter(
    message => message.conversationID === conversationID && message.from === (session.user?.im ?? ''),
  )

export function keepUnsent(message: Message) {
  box.set(message.ID, message)
  save()
}
export function forgetUnsent({ ID }: Message) {
  if (box.delete(ID)) save()
}
