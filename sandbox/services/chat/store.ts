import type { Element, Group, GroupApplication, Member, Message, User } from '@/common/im/types'
import type { News } from '@/common/im/contract'
import type { Line } from '../../core/sockets'
import { memory } from '../../core/tables'

/** A message as the service keeps it. Each account sees it its own way. */
export type Kept = Pick<Message, 'ID' | 'from' | 'to' | 'time' | 'sequence' | 'cloudCustomData' | 'atUserList'> & {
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
  messages: Kept[]
  seats: Map<string, Seat>
  group?: GroupRow
}
/** One account's place in a chat. */
export interface Seat {
  conversationID: string
  chat: Chat
  /** He sees what came after this sequence, and up to `until`. */
  after: number
  until: number
  /** Undefined: nothing that shows in the list. */
  last?: Kept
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
  seats: Map<string, Seat>
  lines: Set<Line>
  /** What it was told, from its first login on: a phone that was away hears the rest. */
  log?: { what: NonNullable<News['what']>; kept: Kept }[]
  /** The last answers by the id of the call, for calls that come again over a new line. */
  answers: Map<string, object>
  friends: Map<string, { remark: string }>
  requests: Map<string, { wording: string; remark: string; time: number; isRead: boolean }>
  blocked: Set<string>
  allowType: User['allowType']
}

export const messages = memory('im: messages', () => new Map<string, Kept>())
export const groups = memory('im: groups', () => new Map<string, Chat>())
const desks = memory('im: desks', () => new Map<string, AccountState>())

export function accountStateOf(account: string): AccountState {
  const found = desks().get(account)
  if (found) return found
  const desk: AccountState = {
    seats: new Map(),
    lines: new Set(),
    answers: new Map(),
    friends: new Map(),
    requests: new Map(),
    blocked: new Set(),
    allowType: 'ALLOW_TYPE_NEED_CONFIRM',
  }
  desks().set(account, desk)
  return desk
}

export const seconds = () => Math.floor(Date.now() / 1000)

export function sit(account: string, conversationID: string, chat: Chat): Seat {
  const seat: Seat = {
    conversationID,
    chat,
    after: chat.messages.length,
    until: Infinity,
    unread: 0,
    mentions: [],
    isPinned: false,
    isListed: false,
  }
  chat.seats.set(account, seat)
  accountStateOf(account).seats.set(conversationID, seat)
  return seat
}
