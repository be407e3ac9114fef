/*
 * Creates direct chats and puts messages into any chat. A client's message goes through openChat,
 * which checks that the sender may write, and validateElement, which checks its content, before
 * `post` stores it; `post` itself checks neither, so callers such as the seeds can write directly.
 * The two sides of a direct chat share one Chat object, while unread counts and the last message
 * are kept for each participant.
 */
import type { Element, Payloads } from '@/common/im/types'
import { refuse } from '../../core/refuse'
import { nowInSeconds } from '../../core/time'
import { exists } from './accounts'
import { accountStateOf, groups, messages, addParticipant, type Chat, type StoredMessage } from './store'
import { pushMessage } from './push'
import { canSee } from './views'

/** The message types that a client may send, with their allowed fields. */
const fields: { [T in keyof Payloads]?: (keyof Payloads[T])[] } = {
  TIMTextElem: ['text'],
  TIMImageElem: ['imageInfoArray'],
  TIMSoundElem: ['url', 'second'],
  TIMVideoFileElem: ['videoUrl', 'remoteVideoUrl', 'thumbUrl', 'thumbWidth', 'thumbHeight'],
  TIMFileElem: ['fileName', 'fileUrl', 'fileSize'],
  TIMLocationElem: ['description', 'latitude', 'longitude'],
  TIMFaceElem: ['index', 'data'],
  TIMCustomElem: ['data', 'description', 'extension'],
}
/**
 * All allowed fields are required and others are dropped: a sound with url, second and size loses
 * size, while one with only url fails with 1 field of 2.
 */
export function validateElement({ type, payload }: { type: Element['type']; payload: object }): Element {
  const allowed = fields[type] ?? refuse('不支持的消息类型', 400)
  const own = Object.entries(payload).filter(([field]) => (allowed as string[]).includes(field))
  if (own.length < allowed.length) refuse('消息内容不完整', 400)
  if (JSON.stringify(own).length > 100_000) refuse('消息过长', 413)
  return { type, payload: Object.fromEntries(own) } as Element
}

/** The direct chat of two accounts, created on first use. */
export function chatOf(one: string, other: string): Chat {
  if (!exists(other)) refuse('用户不存在', 404)
  const found = accountStateOf(one).participants.get(`C2C${other}`)
  if (found) return found.chat
  const chat: Chat = { messages: [], participants: new Map() }
  addParticipant(one, `C2C${other}`, chat)
  // A chat with oneself has the same key for both sides, so it gets a single participant.
  if (one !== other) addParticipant(other, `C2C${one}`, chat)
  return chat
}

/** Returns the chat, or refuses unless the sender may write to it. */
export function openChat(from: string, conversationType: string, to: string): Chat {
  // Every type but GROUP is taken as direct. The block is the recipient's, and it is checked after
  // the chat has been created.
  if (conversationType !== 'GROUP') {
    const chat = chatOf(from, to)
    if (accountStateOf(to).blocked.has(from)) refuse('对方已拒收你的消息', 403)
    return chat
  }
  const chat = groups().get(to) ?? refuse('群聊不存在', 404)
  const member = chat.group!.members.get(from) ?? refuse('您不在该群聊中', 403)
  if (member.muteUntil > nowInSeconds()) refuse('您已被禁言', 403)
  return chat
}

export interface Post extends Partial<
  Pick<StoredMessage, 'ID' | 'cloudCustomData' | 'atUserList' | 'receiverList' | 'noUnread' | 'notLast' | 'time'>
> {
  element: Element
}

/** Appends a message to a chat and notifies everybody who can see it. */
export function post(
  from: string,
  to: string,
  chat: Chat,
  { element, time = nowInSeconds(), ...more }: Post,
): StoredMessage {
  // Given fields override the defaults above them, but not the ones below. `sequence` is the array
  // index plus one, which paging relies on, so messages must stay in the array even when deleted
  // or revoked.
  const stored: StoredMessage = {
    ID: crypto.randomUUID(),
    cloudCustomData: '',
    atUserList: [],
    noUnread: false,
    notLast: false,
    ...more,
    element,
    from,
    to,
    chat,
    sequence: chat.messages.length + 1,
    // Message times never decrease, even if the clock is set back.
    time: Math.max(time, chat.messages.at(-1)?.time ?? 0),
    version: 0,
    isRevoked: false,
    deletedBy: new Set(),
  }
  chat.messages.push(stored)
  messages().set(stored.ID, stored)
  // Each participant is updated before the push, which renders the conversation from this state.
  // The sender is among them but gains no unread count.
  for (const [account, participant] of chat.participants) {
    if (!canSee(account, participant, stored)) continue
    if (!stored.notLast) {
      participant.last = stored
      participant.isListed = true
    }
    if (account !== from && !stored.noUnread) {
      participant.unread++
      if (stored.atUserList.includes(account))
        participant.mentions = [...participant.mentions, { messageSequence: stored.sequence, from }]
    }
    pushMessage(account, 'received', stored)
  }
  return stored
}
