import type { Element, Group, GroupApplication, Member, Message, User } from '@/common/im/types'
import type { Update } from '@/common/im/contract'
import type { Connection } from '../../core/sockets'
import { memory } from '../../core/tables'

/** A message as the service keeps it. Each account sees it its own way. */
export type StoredMessage = Pick<
  Message,
  'ID' | 'from' | 'to' | 'time' | 'sequence' | 'cloudCustomData' | 'atUserList'
> & {
  chat: Chat
  element: Element
  receiverList?: string[]
  version: number
  isRevoked: boolean
  noUnread: boolean
  notLast: boolean
  deletedBy: Set<string>
}

/** What two accounts, or a group, have said. `messages` stand at their sequence less 1. */
export interface Chat {
  messages: StoredMessage[]
  participants: Map<string, Participant>
  group?: GroupRow
}
/** One account's place in a chat. */
export interface Participant {
  conversationID: string
  chat: Chat
  /** He sees what came after this sequence, and up to `until`. */
  after: number
  until: number
  /** Undefined: nothing that shows in the list. */
  last?: StoredMessage
  unread: number
  mentions: { messageSequence: number; from: string }[]
  isPinned: boolean
  isListed: boolean
}
export type GroupRow = Omit<Group, 'memberCount' | 'selfInfo' | 'groupCustomField'> & {
  members: Map<string, Pick<Member, 'userID' | 'nameCard' | 'role' | 'joinTime' | 'muteUntil'>>
  fields: Map<string, string>
  applications: Map<string, Pick<GroupApplication, 'applyMessage' | 'time'>>
}

/** What the service keeps for one account. */
export interface AccountState {
  participants: Map<string, Participant>
  lines: Set<Connection>
  /** What it was told, from its first login on: a phone that was away hears the rest. */
  log?: { what: NonNullable<Update['what']>; kept: StoredMessage }[]
  /** The last answers by the id of the call, for calls that come again over a new line. */
  answers: Map<string, object>
  friends: Map<string, { remark: string }>
  requests: Map<string, { wording: string; remark: string; time: number; isRead: boolean }>
  blocked: Set<string>
  allowType: User['allowType']
}

export const messages = memory('im: messages', () => new Map<string, StoredMessage>())
export const groups = memory('im: groups', () => new Map<string, Chat>())
const accountStates = memory('im: account states', () => new Map<string, AccountState>())

export function accountStateOf(account: string): AccountState {
  const found = accountStates().get(account)
  if (found) return found
  const state: AccountState = {
    participants: new Map(),
    lines: new Set(),
    answers: new Map(),
    friends: new Map(),
    requests: new Map(),
    blocked: new Set(),
    allowType: 'ALLOW_TYPE_NEED_CONFIRM',
  }
  accountStates().set(account, state)
  return state
}

export const seconds = () => Math.floor(Date.now() / 1000)

export function addParticipant(account: string, conversationID: string, chat: Chat): Participant {
  const seat: Participant = {
    conversationID,
    chat,
    after: chat.messages.length,
    until: Infinity,
    unread: 0,
    mentions: [],
    isPinned: false,
    isListed: false,
  }
  chat.participants.set(account, seat)
  accountStateOf(account).participants.set(conversationID, seat)
  return seat
}
