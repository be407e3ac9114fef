import type { Conversation, Element, Message } from '@/common/im/types'
import { profileOf } from './accounts'
import { accountStateOf, type StoredMessage, type Participant } from './store'

/* How one account sees what the service keeps. */

export const canSee = (
  account: string,
  seat: Participant,
  { sequence, receiverList, deletedBy, from }: StoredMessage,
) =>
  sequence > seat.after &&
  sequence <= seat.until &&
  !deletedBy.has(account) &&
  (!receiverList || from === account || receiverList.includes(account))

/** Of a revoked message only the sender still has the text, to write it anew. */
const elementFor = (account: string, { element, isRevoked, from }: StoredMessage): Element =>
  isRevoked && from !== account ? { type: 'TIMTextElem', payload: { text: '' } } : element

export function messageFor(account: string, kept: StoredMessage): Message {
  const { ID, from, to, time, sequence, cloudCustomData, atUserList, version, isRevoked, chat } = kept
  const { nick, avatar } = profileOf(from)
  return {
    ...elementFor(account, kept),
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
    isDeleted: kept.deletedBy.has(account),
    cloudCustomData,
    atUserList,
    version,
  }
}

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
function preview({ type, payload }: Element) {
  if (type === 'TIMTextElem') return payload.text
  if (type === 'GroupNotice') return payload.operationType === 4 ? '您已被踢出群聊' : '该群已被解散'
  return previews[type]
}

function lastFor(account: string, kept: StoredMessage): Conversation['lastMessage'] {
  const element = elementFor(account, kept)
  return {
    ...element,
    nick: profileOf(kept.from).nick,
    from: kept.from,
    isRevoked: kept.isRevoked,
    lastTime: kept.time,
    messageForShow: kept.isRevoked ? '撤回了一条消息' : preview(element),
  }
}

/** Undefined: it isn't in his list. Live rooms never are. */
export function conversationFor(account: string, seat: Participant): Conversation | undefined {
  const { conversationID, chat, isPinned, unread, mentions, last } = seat
  if (!seat.isListed || chat.group?.type === 'LiveRoom') return undefined
  const lastMessage = last && lastFor(account, last)
  const shared = { conversationID, isPinned, unreadCount: unread, groupAtInfoList: mentions, lastMessage }
  if (!chat.group) {
    const peer = conversationID.slice('C2C'.length)
    const remark = accountStateOf(account).friends.get(peer)?.remark ?? ''
    return { ...shared, type: 'C2C', subType: '', userProfile: profileOf(peer), remark }
  }
  const { groupID, name, avatar, type } = chat.group
  return { ...shared, type: 'GROUP', subType: type, groupProfile: { groupID, name, avatar, type }, remark: '' }
}
