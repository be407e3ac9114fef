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

/* What the phone and the chat service say to each other over their line: `send` goes up, `reply` comes back. */

interface One {
  userID: string
}
interface Some {
  userIDList: string[]
}
interface InGroup {
  groupID: string
}

/** What needs no more than a call. */
export interface PlainCalls {
  pinConversation: { send: { conversationID: string; isPinned: boolean } }
  /** Takes it off the list until somebody writes again; what was said stays. */
  deleteConversation: { send: { conversationID: string } }
  setMessageRead: { send: { conversationID: string } }

  getMyProfile: { reply: User }
  updateMyProfile: { send: Pick<User, 'allowType'>; reply: User }
  /** Who doesn't exist is left out, here and below. */
  getUserProfile: { send: Some; reply: User[] }
  getUserStatus: { send: Some; reply: { userID: string; statusType: 'online' | 'offline' }[] }

  getFriendList: { reply: Friend[] }
  getFriendProfile: { send: Some; reply: Friend[] }
  checkFriend: { send: Some; reply: { userID: string; relation: Relation }[] }
  /** `code` 0: friends now; 30539: the request waits for an answer. */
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
  /** Accounts only. Who is on it can't write to the user. */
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
  /** "waiting": an admin has to agree first. */
  joinGroup: { send: InGroup & { applyMessage?: string }; reply: { status: 'joined' | 'already' | 'waiting' } }
  quitGroup: { send: InGroup }
  dismissGroup: { send: InGroup }
  getGroupApplicationList: { send: InGroup; reply: GroupApplication[] }
  answerGroupApplication: { send: InGroup & One & { agree: boolean } }
  /** At most a hundred at a time; `offset` 0 in the reply: these were the last. */
  getGroupMemberList: {
    send: InGroup & { offset?: number; count?: number }
    reply: { memberList: Member[]; offset: number }
  }
  getGroupMemberProfile: { send: InGroup & Some; reply: Member[] }
  deleteGroupMember: { send: InGroup & Some }
  setGroupMemberRole: { send: InGroup & One & { role: Exclude<Role, 'owner'> } }
  /** Seconds from now; 0 lets him speak again. */
  setGroupMemberMuteTime: { send: InGroup & One & { muteTime: number } }
  setGroupMemberNameCard: { send: InGroup & Partial<One> & { nameCard: string } }
}

export interface Calls extends PlainCalls {
  /** `since`: the `at` of the last news that this phone has heard. */
  login: { send: { userID: string; userSig: string; since?: number }; reply: LoginReply }
  ping: {}
  getMessageList: {
    send: { conversationID: string; nextReqMessageID?: string }
    reply: { messageList: Message[]; nextReqMessageID: string; isCompleted: boolean }
  }
  /** From a second or a place in the conversation on, that one included. `direction` 0: older, 1: newer. */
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
  /** Where a file of a message may be put, once, and is found afterwards. */
  openUpload: { send: { name: string; size: number }; reply: { path: string; key: string } }
}

export type Draft = Pick<
  Message,
  'ID' | 'to' | 'conversationType' | 'type' | 'payload' | 'cloudCustomData' | 'atUserList' | 'receiverList'
>
export interface SendOptions {
  /** Raises nobody's unread count. */
  noUnread?: boolean
  /** Doesn't become the conversation's last message. */
  notLast?: boolean
}

export interface LoginReply {
  conversations: Conversation[]
  missed: Update[]
}

/** What the service tells on its own. */
export interface Update {
  /** "changed": revoked or deleted. */
  what?: 'received' | 'modified' | 'changed'
  message?: Message
  conversation?: Conversation
  /** A conversation that left the list. */
  gone?: string
  about?: 'friends' | 'groups'
}

/**
 * Everything from the service carries `at`, the count of this account's messages and changes to them: after a lost line
 * none is missing and none comes twice.
 */
export type Frame = { at: number } & (
  | { news: Update }
  | { id: string; data: unknown }
  | { id: string; code: number; message: string }
)
