/*
 * Carries out the calls that change messages or one account's view of a conversation. A message
 * object is shared by all participants of its chat, so a revocation or edit is pushed to each who
 * can see it; deletion, pinning, hiding and unread counts belong to one account and are pushed to
 * that one. State is changed before the push, because the push renders messages and conversations
 * as they then stand.
 */
import type { Element } from '@/common/im/types'
import { refuse } from '../../core/refuse'
import { nowInSeconds } from '../../core/time'
import type { Handlers } from './service'
import { simulatedAccountOf } from './accounts'
import { text } from './elements'
import { getMessageList, getMessageListHopping, participantOf } from './history'
import { validateElement, openChat, post } from './post'
import { messages, type StoredMessage, type Participant } from './store'
import { push, pushMessage } from './push'
import { canSee, messageFor } from './views'

const receipt = ({ from, time, sequence }: StoredMessage) => ({ from, time, sequence })

/** Returns a message, or refuses unless the account can see it. */
function visibleMessage(account: string, ID: string) {
  const stored = messages().get(ID)
  const participant = stored?.chat.participants.get(account)
  return stored && participant && canSee(account, participant, stored) ? stored : refuse('消息不存在', 404)
}

function pushToParticipants(what: 'modified' | 'changed', stored: StoredMessage) {
  for (const [account, participant] of stored.chat.participants)
    if (canSee(account, participant, stored)) pushMessage(account, what, stored)
}

/** A red packet's payload without the marks that the account has set in it. */
function withoutMarksOf(account: string, { payload }: Element) {
  if (!('data' in payload && 'extension' in payload) || payload.data !== 'redBag') return undefined
  try {
    // Missing lists count as empty. For account b, the lists [a, b] and [a] both become [a], so
    // two payloads that differ only in b's own marks give the same string. Key order matters, as
    // strings are compared.
    const { hasReceive = [], hasTimeout = [], hasFinish = [], ...card } = JSON.parse(payload.extension)
    const others = [hasReceive, hasTimeout, hasFinish].map((marks: string[]) => marks.filter(mark => mark !== account))
    return JSON.stringify({ ...payload, extension: [card, others] })
  } catch {
    return undefined
  }
}

/** The latest message that the account can still see, for its conversation list. */
function findLast(account: string, participant: Participant) {
  const { messages: all } = participant.chat
  for (let at = all.length - 1; at >= participant.after; at--)
    if (!all[at]!.notLast && canSee(account, participant, all[at]!)) return all[at]
  return undefined
}

export const messageCalls = {
  getMessageList,
  getMessageListHopping,
  sendMessage({ ID, to, conversationType, type, payload, noUnread = false, notLast = false, ...more }, account) {
    // A repeated send gets the first receipt instead of a second message, even if openChat would
    // now refuse the sender.
    const known = messages().get(ID)
    if (known) return known.from === account ? receipt(known) : refuse('消息编号已被使用', 409)
    const chat = openChat(account, conversationType, to)
    // The defaults are needed here: `post` spreads these fields over its own defaults, so
    // undefined would replace them.
    const { cloudCustomData = '', atUserList = [], receiverList } = more
    const element = validateElement({ type, payload })
    const stored = post(account, to, chat, {
      ID,
      element,
      noUnread,
      notLast,
      cloudCustomData,
      atUserList,
      receiverList,
    })
    const answer = simulatedAccountOf(to)?.answer?.(element.type === 'TIMTextElem' ? element.payload.text : '')
    if (answer) setTimeout(() => post(to, account, chat, { element: text(answer) }), 800)
    return receipt(stored)
  },
  deleteMessage({ IDs }, account) {
    for (const ID of IDs) {
      const stored = messages().get(ID)
      const participant = stored?.chat.participants.get(account)
      // Unknown, foreign and already deleted IDs are skipped, so one of them does not stop the
      // rest.
      if (!stored || !participant || stored.deletedBy.has(account)) continue
      stored.deletedBy.add(account)
      // Deleting an older message leaves `last` alone; deleting the latest searches back for
      // another, and finds undefined if none is left.
      if (participant.last === stored) participant.last = findLast(account, participant)
      pushMessage(account, 'changed', stored)
    }
    return null
  },
  revokeMessage({ ID }, account) {
    const stored = visibleMessage(account, ID)
    if (stored.from !== account) refuse('只能撤回自己的消息', 403)
    // Exactly 120 seconds still passes: a message sent at 1000 can be revoked until 1120.
    if (nowInSeconds() - stored.time > 120) refuse('消息超过2分钟无法撤回', 403)
    stored.isRevoked = true
    pushToParticipants('changed', stored)
    return messageFor(account, stored)
  },
  /** Others may only add themselves to the lists of a red packet. */
  modifyMessage({ ID, version, payload, cloudCustomData }, account) {
    const stored = visibleMessage(account, ID)
    // Of two edits based on version 3, the first makes it 4 and the second is refused, so it
    // cannot overwrite the first unseen.
    if (version !== stored.version) refuse('消息已被修改', 2480)
    if (stored.isRevoked) refuse('消息已撤回', 2481)
    const element = validateElement({ type: stored.element.type, payload })
    const rest = withoutMarksOf(account, element)
    // `!!rest` matters: for two ordinary messages both sides are undefined and would compare
    // equal, which would let anybody who sees a message edit it.
    const isMark =
      !!rest && rest === withoutMarksOf(account, stored.element) && cloudCustomData === stored.cloudCustomData
    if (stored.from !== account && !isMark) refuse('不能修改他人的消息', 2481)
    stored.element = element
    stored.cloudCustomData = cloudCustomData
    stored.version++
    pushToParticipants('modified', stored)
    return messageFor(account, stored)
  },

  pinConversation({ conversationID, isPinned }, account) {
    const participant = participantOf(account, conversationID)
    Object.assign(participant, { isPinned, isListed: true })
    push(account, { conversationID })
    return null
  },
  deleteConversation({ conversationID }, account) {
    const participant = participantOf(account, conversationID)
    // The messages stay in the chat, and `post` lists the conversation again with the next one not
    // marked `notLast`.
    Object.assign(participant, { isListed: false, isPinned: false, unread: 0, mentions: [] })
    push(account, { conversationID })
    return null
  },
  setMessageRead({ conversationID }, account) {
    const participant = participantOf(account, conversationID)
    // With nothing to clear there is no push and no entry in the change log.
    if (!participant.unread && !participant.mentions.length) return null
    Object.assign(participant, { unread: 0, mentions: [] })
    push(account, { conversationID })
    return null
  },
} satisfies Partial<Handlers>
