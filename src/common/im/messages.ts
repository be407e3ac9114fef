import type { Data, Send } from '@/config/request'
import { session } from '@/config/session'
import type { LocalFile } from '@/kit/device'
import type { Calls, SendOptions } from './contract'
import { emitImEvent } from './events'
import { call, newId } from './connection'
import { conversations } from './conversations'
import { forgetUnsent, isUnsent, keepUnsent, localFiles, ownAccount, restoreFiles, unsentIn } from './outbox'
import { upsertRecord } from './records'
import type { Element, Message, Payloads } from './types'
import { afterUpload } from './upload'

/* ---- reading ---- */

/** The newest page, or the one before `nextReqMessageID`. Unsent messages are appended to the newest page. */
export async function getMessageList(place: Send<Calls['getMessageList']>): Promise<Data<Calls['getMessageList']>> {
  const [page] = await Promise.all([call('getMessageList', place), restoreFiles()])
  const messageList = page.messageList.map(upsertRecord)
  messageList.forEach(forgetUnsent) // the service has them, even if their receipts were lost
  if (!place.nextReqMessageID) messageList.push(...unsentIn(place.conversationID))
  return { ...page, messageList }
}

/** What isn't sent yet stands at the end of the batch that reaches the newest message. */
export async function getMessageListHopping(
  place: Send<Calls['getMessageListHopping']>,
): Promise<Data<Calls['getMessageListHopping']>> {
  const [page] = await Promise.all([call('getMessageListHopping', place), restoreFiles()])
  const messageList = page.messageList.map(upsertRecord)
  messageList.forEach(forgetUnsent)
  if (place.direction === 1 && page.isCompleted) messageList.push(...unsentIn(place.conversationID))
  return { ...page, messageList }
}

/* ---- writing ---- */

type Content = Element & { files?: LocalFile[] }
const rendition = ({ path }: LocalFile) => ({ url: path, imageUrl: path, width: 0, height: 0 })

/** Builds the content of each kind of message. Files use their local path until they are uploaded. */
const kinds = {
  text: (payload: Payloads['TIMTextElem']): Content => ({ type: 'TIMTextElem', payload }),
  image: ({ file }: { file: LocalFile }): Content => ({
    type: 'TIMImageElem',
    payload: { imageInfoArray: [rendition(file), rendition(file), rendition(file)] },
    files: [file],
  }),
  voice: ({ file, second }: { file: LocalFile; second: number }): Content => ({
    type: 'TIMSoundElem',
    payload: { url: file.path, second },
    files: [file],
  }),
  video: ({ file, thumb }: { file: LocalFile; thumb?: LocalFile }): Content => ({
    type: 'TIMVideoFileElem',
    payload: {
      videoUrl: file.path,
      remoteVideoUrl: file.path,
      thumbUrl: thumb?.path ?? '',
      thumbWidth: 0,
      thumbHeight: 0,
    },
    files: thumb ? [file, thumb] : [file],
  }),
  file: ({ file }: { file: LocalFile }): Content => ({
    type: 'TIMFileElem',
    payload: { fileName: file.name, fileUrl: file.path, fileSize: file.size },
    files: [file],
  }),
  location: (payload: Payloads['TIMLocationElem']): Content => ({ type: 'TIMLocationElem', payload }),
  face: (payload: Payloads['TIMFaceElem']): Content => ({ type: 'TIMFaceElem', payload }),
  custom: ({
    data,
    description = '',
    extension = '',
  }: {
    data: string
    description?: string
    extension?: string
  }): Content => ({
    type: 'TIMCustomElem',
    payload: { data, description, extension },
  }),
  /** A copy of a message's content, for forwarding. */
  forward: ({ type, payload, cloudCustomData }: Message) =>
    JSON.parse(JSON.stringify({ type, payload, cloudCustomData })) as Content,
}

const lasting = new WeakSet<Message>()

/** Creates a local message that can be displayed and passed to `sendMessage`. */
export function create<K extends keyof typeof kinds>(
  kind: K,
  {
    to,
    conversationType = 'C2C',
    payload,
    isLasting = conversationType === 'C2C',
    ...more
  }: Pick<Message, 'to'> &
    Partial<Pick<Message, 'conversationType' | 'cloudCustomData' | 'receiverList' | 'atUserList'>> & {
      payload: Parameters<(typeof kinds)[K]>[0]
      /** It stays in the outbox until it is delivered. A group has to ask for that, since it may be a live room. */
      isLasting?: boolean
    },
): Message {
  const { files, ...element } = kinds[kind](payload as never)
  const { nickname = '', avatar = '' } = session.user ?? {}
  const message = upsertRecord({
    ID: newId(),
    conversationID: conversationType + to,
    conversationType,
    from: ownAccount(),
    to,
    nick: nickname,
    nameCard: '',
    avatar,
    time: Math.floor(Date.now() / 1000),
    sequence: 0,
    flow: 'out',
    status: 'new',
    isRevoked: false,
    isDeleted: false,
    cloudCustomData: '',
    atUserList: [],
    version: 0,
    ...element,
    ...more,
  })
  if (files) localFiles.set(message, files)
  if (isLasting) lasting.add(message)
  return message
}

/** Now, but not before the conversation's last message: the phone's clock may be slow. */
function timeIn(id: string) {
  const last = conversations.value.find(({ conversationID }) => conversationID === id)?.lastMessage
  return Math.max(Math.floor(Date.now() / 1000), last?.lastTime ?? 0)
}

const underway = new Map<string, Promise<Message>>()

/** Also resends a failed message. It is delivered once, however often it is tried. */
export function sendMessage(message: Message, options: SendOptions = {}): Promise<Message> {
  const sent = underway.get(message.ID) ?? send(message, options).finally(() => underway.delete(message.ID))
  underway.set(message.ID, sent)
  return sent
}

async function send(message: Message, options: SendOptions) {
  const isNew = message.status === 'new'
  message.status = 'sending'
  message.time = timeIn(message.conversationID)
  // A signal is useless later.
  if (lasting.has(message) && !options.noUnread) keepUnsent(message)
  if (isNew) emitImEvent('sent', message)
  else emitImEvent('changed', [message])
  try {
    const receipt = await afterUpload(message, () => {
      const { ID, to, conversationType, type, payload, cloudCustomData, atUserList, receiverList } = message
      const draft = { ID, to, conversationType, type, payload, cloudCustomData, atUserList, receiverList }
      return call('sendMessage', { ...draft, ...options })
    })
    Object.assign(message, receipt, { status: 'success' })
    forgetUnsent(message)
    return message
  } catch (error) {
    if (message.status === 'sending') message.status = 'fail'
    throw error
  } finally {
    emitImEvent('changed', [message])
  }
}

/* ---- changing ---- */

/** Deletes for this user only. */
export async function deleteMessage(messages: Message[]) {
  const gone = call('deleteMessage', { IDs: messages.map(({ ID }) => ID) })
  if (messages.every(isUnsent)) gone.catch(() => {})
  else await gone
  for (const message of messages) {
    forgetUnsent(message)
    message.isDeleted = true
  }
  emitImEvent('changed', messages)
}

export async function revokeMessage({ ID }: Message) {
  const revoked = upsertRecord(await call('revokeMessage', { ID }))
  emitImEvent('changed', [revoked])
  return revoked
}

/**
 * Rejects with `code` 2480 if somebody else modified it first. The message then holds their change, ready for a retry.
 */
export async function modifyMessage({ ID, version, payload, cloudCustomData }: Message) {
  const modified = upsertRecord(await call('modifyMessage', { ID, version, payload, cloudCustomData }))
  emitImEvent('modified', [modified])
  return modified
}
