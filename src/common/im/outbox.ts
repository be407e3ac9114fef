import { shallowReactive } from 'vue'
import { session } from '@/config/session'
import type { LocalFile } from '@/kit/device'
import { fileStorage } from '@/kit/fileStorage'
import { blobAt, toLocalFile } from '@/kit/localFile'
import { isText, listOf, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { accountOf } from './accounts'
import { findRecord, upsertRecord } from './records'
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

const outbox = shallowReactive(new Map<string, Message>())
const save = () =>
  storage.set(
    'unsent',
    [...outbox.values()].filter(message => !localFiles.has(message)),
  )

/* ---- messages with files that haven't been uploaded: the file storage has both ---- */

interface Unuploaded {
  /** The message as JSON. */
  text: string
  files: { path: string; name: string; content: Blob }[]
  /** Grows with each message, also after a restart: photos that are sent together have the same `time`. */
  number: number
}
let lastNumber = Date.now()

async function storeWithFiles(message: Message, localFiles: LocalFile[]) {
  const text = JSON.stringify(message)
  const number = ++lastNumber
  const files: Unuploaded['files'] = []
  for (const { path, name } of localFiles) files.push({ path, name, content: await blobAt(path) })
  if (outbox.has(message.ID)) await fileStorage.set(message.ID, { text, files, number } satisfies Unuploaded)
}

function restoreWithFiles({ text, files }: Unuploaded) {
  const { ID }: Message = JSON.parse(text)
  // The same user has logged in again: his pages still hold the message, which may be on its way.
  const held = findRecord(ID)
  if (held) return void (held.status === 'success' || outbox.set(ID, held))
  let current = text
  const usable = files.map(({ path, name, content }) => {
    const file = toLocalFile(content, name)
    current = current.replaceAll(path, file.path) // the path of the last run leads nowhere
    return file
  })
  const message = upsertRecord({ ...JSON.parse(current), status: 'fail' })
  localFiles.set(message, usable)
  outbox.set(ID, message)
}

let restoring: Promise<void> | undefined
/** Resolves once `unsentIn` knows these messages too. They are read when a conversation or the list of them opens. */
export const restoreFiles = () =>
  (restoring ??= fileStorage.getAll().then(
    all => (all as Unuploaded[]).sort((a, b) => a.number - b.number).forEach(restoreWithFiles),
    () => {}, // this phone can't store files
  ))

/** Restores unsent messages after a restart, marked as failed so that they can be resent. */
export function readOutbox() {
  outbox.clear()
  restoring = undefined
  for (const message of storage.get('unsent', listOf(messageShape)) ?? [])
    outbox.set(message.ID, upsertRecord({ ...message, status: 'fail' }))
}
readOutbox()

/** The user's chat account. Until the host has named it after a login, it is derived from his id. */
export const ownAccount = () => (session.user ? (session.user.im ?? accountOf(session.user.id)) : '')

export const isUnsent = ({ ID }: Message) => outbox.has(ID)
/** Reactive. */
export const unsentIn = (conversationID: string) =>
  [...outbox.values()].filter(message => message.conversationID === conversationID && message.from === ownAccount())

export function keepUnsent(message: Message) {
  const files = !outbox.has(message.ID) && localFiles.get(message)
  outbox.set(message.ID, message)
  if (files) storeWithFiles(message, [...files]).catch(() => {})
  else save()
}
export function forgetUnsent({ ID }: Message) {
  if (!outbox.delete(ID)) return
  save()
  fileStorage.remove(ID).catch(() => {})
}
