/*
 * Builds what one account gets to see from the stored messages, participants and profiles that all
 * accounts share. Both a full message and a conversation's last message take their content from
 * `elementFor`, so a revoked text is blanked for everybody but its sender before anything is
 * shortened or previewed. Neither `messageFor` nor `conversationFor` consults `canSee`: a caller
 * that needs the visibility check makes it first.
 */
import type { Conversation, Element, Friend, Message } from '@/common/im/types'
import { profileOf } from './accounts'
import { accountStateOf, type StoredMessage, type Participant } from './store'

/* Each account's view of stored messages and chats. */

export const canSee = (
  account: string,
  participant: Participant,
  { sequence, receiverList, deletedBy, from }: StoredMessage,
) =>
  sequence > participant.after &&
  sequence <= participant.until &&
  !deletedBy.has(account) &&
  (!receiverList || from === account || receiverList.includes(account))

/** Only the sender still gets the content of a revoked message, to edit and resend it. */
const elementFor = (account: string, { element, isRevoked, from }: StoredMessage): Element =>
  isRevoked && from !== account ? { type: 'TIMTextElem', payload: { text: '' } } : element

/**
 * The element is spread first, so the named fields below win over any of the same name in it. An
 * account that has no seat in the chat gets an empty `conversationID`.
 */
export function messageFor(account: string, stored: StoredMessage): Message {
  const { ID, from, to, time, sequence, cloudCustomData, atUserList, version, isRevoked, chat } = stored
  const { nick, avatar } = profileOf(from)
  return {
    ...elementFor(account, stored),
    ID,
    conversationID: chat.participants.get(account)?.conversationID ?? '',
    conversationType: chat.group ? 'GROUP' : 'C2C',
    from,
    to,
    nick,
    nameCard: chat.group?.members.get(from)?.nameCard ?? '',
    avatar,
    time,
    sequence,
    flow: from === account ? 'out' : 'in',
    status: 'success',
    isRevoked,
    isDeleted: stored.deletedBy.has(account),
    cloudCustomData,
    atUserList,
    version,
  }
}

/**
 * The user must be in the account's friend list: the `!` checks nothing at run time, and a
 * stranger makes this throw.
 */
export const friendFor = (account: string, userID: string): Friend => ({
  userID,
  remark: accountStateOf(account).friends.get(userID)!.remark,
  profile: profileOf(userID),
})

const previews: Record<Element['type'], string> = {
  TIMTextElem: '',
  TIMImageElem: '[图片]',
  TIMSoundElem: '[语音]',
  TIMVideoFileElem: '[视频]',
  TIMFileElem: '[文件]',
  TIMLocationElem: '[位置]',
  TIMFaceElem: '[动画表情]',
  TIMCustomElem: '[消息]',
  GroupTip: '[群提示]',
  GroupNotice: '[群通知]',
}
/**
 * Texts and group notices depend on their payload, so they are handled before the table. Operation
 * type 4 tells the account that it was removed; any other says that the group was dissolved.
 */
function preview({ type, payload }: Element) {
  if (type === 'TIMTextElem') return payload.text
  if (type === 'GroupNotice') return payload.operationType === 4 ? '您已被踢出群聊' : '该群已被解散'
  return previews[type]
}

const longestText = 2000
/** A list shows one line of it. Whole, a few very long texts would keep a phone on a slow line from connecting. */
function shortened(element: Element): Element {
  // The limit is compared with the JSON, keys and escapes included, but the cut applies to each
  // string alone. A text of 3000 characters comes out with 2000; one of 1990 takes the same path
  // and stays whole. Parsing makes a copy, so the stored element keeps its full text.
  const text = JSON.stringify(element)
  if (text.length < longestText) return element
  return JSON.parse(text, (_, value) => (typeof value === 'string' ? value.slice(0, longestText) : value))
}

function lastFor(account: string, stored: StoredMessage): Conversation['lastMessage'] {
  const element = shortened(elementFor(account, stored))
  return {
    ...element,
    nick: profileOf(stored.from).nick,
    from: stored.from,
    isRevoked: stored.isRevoked,
    lastTime: stored.time,
    messageForShow: stored.isRevoked ? '撤回了一条消息' : preview(element),
  }
}

/** Undefined when the chat isn't in the account's list. Live rooms never are. */
export function conversationFor(account: string, participant: Participant): Conversation | undefined {
  const { conversationID, chat, isPinned, unread, mentions, last } = participant
  if (!participant.isListed || chat.group?.type === 'LiveRoom') return undefined
  const lastMessage = last && lastFor(account, last)
  const shared = { conversationID, isPinned, unreadCount: unread, groupAtInfoList: mentions, lastMessage }
  if (!chat.group) {
    // The ID of a direct chat is the peer's account behind a prefix: "C2Cu7" gives "u7".
    const peer = conversationID.slice('C2C'.length)
    const remark = accountStateOf(account).friends.get(peer)?.remark ?? ''
    return { ...shared, type: 'C2C', subType: '', userProfile: profileOf(peer), remark }
  }
  const { groupID, name, avatar, type } = chat.group
  return { ...shared, type: 'GROUP', subType: type, groupProfile: { groupID, name, avatar, type }, remark: '' }
}
