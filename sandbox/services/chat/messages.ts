import { refuse } from '../../core/refuse'
import type { Handlers } from './service'
import { simulatedAccountOf } from './accounts'
import { text } from './elements'
import { getMessageList, getMessageListHopping, participantOf } from './history'
import { validateElement, openChat, post } from './post'
import { messages, seconds, type StoredMessage, type Participant } from './store'
import { pushUpdate, pushConversation, pushMessage } from './push'
import { canSee, messageFor } from './views'

const receipt = ({ from, time, sequence }: StoredMessage) => ({ from, time, sequence })

/** A message that he sees. */
function seen(account: string, ID: string) {
  const kept = messages().get(ID)
  const seat = kept?.chat.participants.get(account)
  return kept && seat && canSee(account, seat, kept) ? kept : refuse('消息不存在', 404)
}

function tellAll(what: 'modified' | 'changed', kept: StoredMessage) {
  for (const [account, seat] of kept.chat.participants)
    if (canSee(account, seat, kept)) pushMessage(account, what, kept)
}

/** What the list shows of a chat whose last message he has deleted. */
function findLast(account: string, seat: Participant) {
  const { messages: all } = seat.chat
  for (let at = all.length - 1; at >= seat.after; at--)
    if (!all[at]!.notLast && canSee(account, seat, all[at]!)) return all[at]
  return undefined
}

export const messageCalls = {
  getMessageList,
  getMessageListHopping,
  sendMessage({ ID, to, conversationType, type, payload, noUnread = false, notLast = false, ...more }, account) {
    const known = messages().get(ID)
    if (known) return known.from === account ? receipt(known) : refuse('消息编号已被使用', 409)
    const chat = openChat(account, conversationType, to)
    const { cloudCustomData = '', atUserList = [], receiverList } = more
    const element = validateElement({ type, payload })
    const kept = post(account, to, chat, { ID, element, noUnread, notLast, cloudCustomData, atUserList, receiverList })
    const answer = simulatedAccountOf(to)?.answer?.(element.type === 'TIMTextElem' ? element.payload.text : '')
    if (answer) setTimeout(() => post(to, account, chat, { element: text(answer) }), 800)
    return receipt(kept)
  },
  deleteMessage({ IDs }, account) {
    for (const ID of IDs) {
      const kept = messages().get(ID)
      const seat = kept?.chat.participants.get(account)
      if (!kept || !seat || kept.deletedBy.has(account)) continue
      kept.deletedBy.add(account)
      if (seat.last === kept) seat.last = findLast(account, seat)
      pushMessage(account, 'changed', kept)
    }
    return null
  },
  revokeMessage({ ID }, account) {
    const kept = seen(account, ID)
    if (kept.from !== account) refuse('只能撤回自己的消息', 403)
    if (seconds() - kept.time > 120) refuse('消息超过2分钟无法撤回', 403)
    kept.isRevoked = true
    tellAll('changed', kept)
    return messageFor(account, kept)
  },
  /** Others may only write into a card's `extension`, where each notes what he did with it. */
  modifyMessage({ ID, version, payload, cloudCustomData }, account) {
    const kept = seen(account, ID)
    if (version !== kept.version) refuse('消息已被修改', 2480)
    if (kept.isRevoked) refuse('消息已撤回', 2481)
    const element = validateElement({ type: kept.element.type, payload })
    if (kept.from === account) {
      kept.element = element
      kept.cloudCustomData = cloudCustomData
    } else if (element.type === 'TIMCustomElem' && kept.element.type === 'TIMCustomElem')
      kept.element = { ...element, payload: { ...kept.element.payload, extension: element.payload.extension } }
    else refuse('不能修改他人的消息', 2481)
    kept.version++
    tellAll('modified', kept)
    return messageFor(account, kept)
  },

  pinConversation({ conversationID, isPinned }, account) {
    const seat = participantOf(account, conversationID)
    Object.assign(seat, { isPinned, isListed: true })
    pushConversation(account, seat)
    return null
  },
  deleteConversation({ conversationID }, account) {
    const seat = participantOf(account, conversationID)
    Object.assign(seat, { isListed: false, isPinned: false, unread: 0, mentions: [] })
    pushUpdate(account, { gone: conversationID })
    return null
  },
  setMessageRead({ conversationID }, account) {
    const seat = participantOf(account, conversationID)
    if (!seat.unread && !seat.mentions.length) return null
    Object.assign(seat, { unread: 0, mentions: [] })
    pushConversation(account, seat)
    return null
  },
} satisfies Partial<Handlers>
