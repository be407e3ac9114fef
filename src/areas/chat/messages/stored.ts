import type { Message } from '@/common/im'
import { parseRecord } from '@/common/data/parse'
import { voiceLength } from './content'

/** A message as quotes, merged records and favourites hold it, with the derived fields that other apps read there. */
export interface StoredMessage extends Omit<Message, 'payload'> {
  payload: Record<string, unknown> & { extensionJson?: object; secondText?: string }
  cloudCustomDataJson?: object
}

export function toStored(message: Message): StoredMessage {
  const payload: StoredMessage['payload'] = { ...message.payload }
  if (message.type === 'TIMSoundElem') payload.secondText = voiceLength(message.payload.second)
  if (message.type === 'TIMCustomElem') payload.extensionJson = parseRecord(message.payload.extension)
  return { ...message, payload, cloudCustomDataJson: parseRecord(message.cloudCustomData) }
}

/** A quoted reply leaves out what it quoted itself: no app reads that, and it would double in size with every reply. */
export function toQuoted(message: Message): StoredMessage {
  const isReply = message.type === 'TIMCustomElem' && message.payload.data === 'quote'
  return toStored(isReply ? { ...message, payload: { ...message.payload, extension: '' } } : message)
}
