import type {
  Conversation,
  Friend,
  FriendApplication,
  Group,
  GroupApplication,
  Member,
  Message,
  Relation,
  Role,
  User,
} from './types'

/* The protocol between the app and the chat service: `send` is a call's data, `reply` its result. */

interface One {
  userID: string
}
interface Some {
  userIDList: string[]
}
interface InGroup {
  groupID: string
}

/** Calls that need no client-side logic. */
export interface PlainCalls {
  pinConversation: { send: { conversationID: string; isPinned: boolean } }
  /** Removes it from the list until the next message. The history stays. */
  deleteConversation: { send: { conversationID: string } }
  setMessageRead: { send: { conversationID: string } }

  getMyProfile: { reply: User }
  updateMyProfile: { send: Pick<User, 'allowType'>; reply: User }
  /** Unknown accounts are left out, here and in the calls below. */
  getUserProfile: { send: Some; reply: User[] }
  getUserStatus: { send: Some; reply: { userID: string; statusType: 'online' | 'offline' }[] }

  getFriendProfile: { send: Some; reply: Friend[] }
  checkFriend: { send: Some; reply: { userID: string; relation: Relation }[] }
  /** `code` 0: now friends; 30539: the request is pending. */
  addFriend: {
    send: { to: string; wording?: string; remark?: string }
    reply: { code: 0 | 30539; message: string }
  }
  updateFriend: { send: One & { remark: string } }
  deleteFriend: { send: Some }
  getFriendApplicationList: { reply: { friendApplicationList: FriendApplication[]; unreadCount: number } }
  setFriendApplicationRead: {}
  acceptFriendApplication: { send: One & { remark?: string } }
  deleteFriendApplication: { send: One }
  /** The blocked accounts, which can't message the user. */
  getBlacklist: { reply: string[] }
  addToBlacklist: { send: Some }
  removeFromBlacklist: { send: Some }

  getGroupList: { reply: Group[] }
  getGroupProfile: { send: InGroup; reply: Group }
  createGroup: {
    send: Pick<Group, 'name'> &
      Partial<Pick<Group, 'avatar' | 'introduction' | 'joinOption' | 'maxMemberCount'>> & { memberList: string[] }
    reply: Group
  }
  updateGroupProfile: {
    send: InGroup &
      Partial<Pick<Group, 'name' | 'avatar' | 'introduction' | 'notification' | 'joinOption' | 'groupCustomField'>>
    reply: Group
  }
  /** "waiting": an admin must approve first. */
  joinGroup: { send: InGroup & { applyMessage?: string }; reply: { status: 'joined' | 'already' | 'waiting' } }
  quitGroup: { send: InGroup }
  dismissGroup: { send: InGroup }
  getGroupApplicationList: { send: InGroup; reply: GroupApplication[] }
  answerGroupApplication: { send: InGroup & One & { agree: boolean } }
  /** At most 100 per call. `offset` 0 in the reply marks the last batch. */
  getGroupMemberList: {
    send: InGroup & { offset?: number; count?: number }
    reply: { memberList: Member[]; offset: number }
  }
  getGroupMemberProfile: { send: InGroup & Some; reply: Member[] }
  deleteGroupMember: { send: InGroup & Some }
  setGroupMemberRole: { send: InGroup & One & { role: Exclude<Role, 'owner'> } }
  /** `muteTime` is in seconds from now; 0 unmutes. */
  setGroupMemberMuteTime: { send: InGroup & One & { muteTime: number } }
  setGroupMemberNameCard: { send: InGroup & Partial<One> & { nameCard: string } }
}

export interface Calls extends PlainCalls {
  /**
   * `since`: the `at` of the last frame that this phone received. The service first pushes what has happened since, then
   * replies with null. If it no longer knows, or without `since`, the reply is the first page of the conversations.
   */
  login: { send: { userID: string; userSig: string; since?: number }; reply: ConversationPage | null }
  ping: {}
  /** Long lists come in pages of some 15 KB, each asked for with the `next` of the one before. */
  getConversationList: { send: { next: string }; reply: ConversationPage }
  getFriendList: { send: { next?: string }; reply: FriendPage }
  getMessageList: {
    /** `count`: 20 unless given, at most 100. */
    send: { conversationID: string; nextReqMessageID?: string; count?: number }
    reply: { messageList: Message[]; nextReqMessageID: string; isCompleted: boolean }
  }
  /** Messages starting at a time or a sequence, inclusive. `direction` 0: older, 1: newer. */
  getMessageListHopping: {
    send: { conversationID: string; count?: number; direction: 0 | 1 } & (
      | { time: number; sequence?: undefined }
      | { sequence: number; time?: undefined }
    )
    reply: { messageList: Message[]; nextMessageTime: number; nextMessageSequence: number; isCompleted: boolean }
  }
  sendMessage: { send: Draft & SendOptions; reply: Pick<Message, 'from' | 'time' | 'sequence'> }
  deleteMessage: { send: { IDs: string[] } }
  revokeMessage: { send: { ID: string }; reply: Message }
  modifyMessage: { send: Pick<Message, 'ID' | 'version' | 'payload' | 'cloudCustomData'>; reply: Message }
  /** Reserves a CDN path for a message's file, with a one-time key for uploading it. */
  openUpload: { send: { name: string; size: number }; reply: { path: string; key: string } }
}

export type Draft = Pick<
  Message,
  'ID' | 'to' | 'conversationType' | 'type' | 'payload' | 'cloudCustomData' | 'atUserList' | 'receiverList'
>
export interface SendOptions {
  /** Doesn't increase any unread count. */
  noUnread?: boolean
  /** Doesn't become the conversation's last message. */
  notLast?: boolean
}

export interface ConversationPage {
  /** Over all pages: pinned ones first, then by their last message. */
  conversations: Conversation[]
  /** Missing on the last page. */
  next?: string
  /** How many messages are unread on the pages after this one. */
  unreadAfter: number
}
export interface FriendPage {
  friends: Friend[]
  next?: string
}

/** An update pushed by the service. */
export interface Update {
  /** "changed": revoked or deleted. */
  what?: 'received' | 'modified' | 'changed'
  message?: Message
  conversation?: Conversation
  /** The id of a conversation that was removed from the list. */
  gone?: string
  /** A new friend, or one whose remark or profile has changed. */
  friend?: Friend
  /** The account of somebody who is no longer a friend. */
  formerFriend?: string
  about?: 'friends' | 'groups'
}

/**
 * Every frame carries `at`, the number of the latest update for this account. It lets a reconnect resume without gaps or
 * duplicates.
 */
export type Frame = { at: number } & (
  | { news: Update }
  | { id: string; data: unknown }
  | { id: string; code: number; message: string }
)
