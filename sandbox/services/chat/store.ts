import type { Element, Group, GroupApplication, Member, Message, User } from '@/common/im/types'
import type { Update } from '@/common/im/contract'
import type { Connection } from '../../core/sockets'
import { memory } from '../../core/tables'

/** A message as stored. `messageFor` derives each account's view of it. */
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

/** A direct or group chat. A message's index in `messages` is its sequence minus 1. */
export interface Chat {
  messages: StoredMessage[]
  participants: Map<string, Participant>
  group?: GroupRow
}
/** One account's state in a chat. */
export interface Participant {
  conversationID: string
  chat: Chat
  /** Messages are visible after this sequence, up to `until`. */
  after: number
  until: number
  /** The message shown in the conversation list, if any. */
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

/** Something that an account's phones are told. It refers to what has changed, so that they get the latest state. */
export interface Change extends Pick<Update, 'what' | 'about'> {
  stored?: StoredMessage
  conversationID?: string
  /** The account of somebody who has become a friend, has changed, or is no longer one. */
  friend?: string
}

/** What the service keeps for one account. */
export interface AccountState {
  participants: Map<string, Participant>
  connections: Set<Connection>
  /**
   * The changes since the first login. A client that reconnects gets those it missed. Their numbers go on from the time of
   * that login: a restarted service must not take an old number for one of its own.
   */
  log?: { start: number; changes: Change[] }
  /** Recent replies by call id, so that a call repeated after a reconnect doesn't run twice. */
  answers: Map<string, object>
  /** `number` rises in the order of the list. */
  friends: Map<string, { remark: string; number: number }>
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
    connections: new Set(),
    answers: new Map(),
    friends: new Map(),
    requests: new Map(),
    blocked: new Set(),
    allowType: 'ALLOW_TYPE_NEED_CONFIRM',
  }
  accountStates().set(account, state)
  return state
}

export function addParticipant(account: string, conversationID: string, chat: Chat): Participant {
  const participant: Participant = {
    conversationID,
    chat,
    after: chat.messages.length,
    until: Infinity,
    unread: 0,
    mentions: [],
    isPinned: false,
    isListed: false,
  }
  chat.participants.set(account, participant)
  accountStateOf(account).participants.set(conversationID, participant)
  return participant
}
