/* What the chat service knows, as pages read it. Times are in whole seconds. */

export type ConversationType = 'C2C' | 'GROUP'

export interface Rendition {
  url: string
  imageUrl: string
  width: number
  height: number
}
/** What a message holds, by its `type`. The last two are written by the service itself. */
export interface Payloads {
  TIMTextElem: { text: string }
  /** Full size, middle, small. */
  TIMImageElem: { imageInfoArray: [Rendition, Rendition, Rendition] }
  TIMSoundElem: { url: string; second: number }
  TIMVideoFileElem: {
    videoUrl: string
    remoteVideoUrl: string
    thumbUrl: string
    thumbWidth: number
    thumbHeight: number
  }
  TIMFileElem: { fileName: string; fileUrl: string; fileSize: number }
  TIMLocationElem: { description: string; latitude: number; longitude: number }
  TIMFaceElem: { index: number; data: string }
  /** `data` names the app's own kind, `extension` is JSON or empty. */
  TIMCustomElem: { data: string; description: string; extension: string }
  GroupTip: {
    operationType: 'joined' | 'left' | 'removed' | 'role' | 'muted' | 'profile'
    userIDList: string[]
    /** What has changed of the group, where that is what the tip tells. */
    newGroupProfile: Partial<Pick<Group, 'name' | 'avatar' | 'notification' | 'joinOption' | 'groupCustomField'>>
  }
  /** 4: the user was removed from the group, 5: the group was dissolved. */
  GroupNotice: { operationType: 4 | 5 }
}
export type MessageType = keyof Payloads
export type Element = { [T in MessageType]: { type: T; payload: Payloads[T] } }[MessageType]

export type Message = Element & {
  /** Given by the phone that sends it, so that a second try is known for what it is. */
  ID: string
  conversationID: string
  conversationType: ConversationType
  from: string
  /** An account or a group's id. */
  to: string
  nick: string
  /** The sender's name in the group, if he has one there. */
  nameCard: string
  avatar: string
  time: number
  /** Its place in the conversation, from 1; 0 until the service has it. */
  sequence: number
  flow: 'in' | 'out'
  status: 'new' | 'sending' | 'success' | 'fail'
  isRevoked: boolean
  isDeleted: boolean
  cloudCustomData: string
  atUserList: string[]
  /** Only they see it, and the sender. */
  receiverList?: string[]
  /** Rises with each modification; who modifies must have seen the last one. */
  version: number
}

export interface Conversation {
  conversationID: string
  type: ConversationType
  /** Of a group: its kind. */
  subType: Group['type'] | ''
  userProfile?: User
  groupProfile?: Pick<Group, 'groupID' | 'name' | 'avatar' | 'type'>
  remark: string
  isPinned: boolean
  unreadCount: number
  /** Unread messages that name the user. */
  groupAtInfoList: { messageSequence: number; from: string }[]
  lastMessage?: Element & { nick: string; from: string; isRevoked: boolean; lastTime: number; messageForShow: string }
}

export interface User {
  userID: string
  nick: string
  avatar: string
  location: string
  /** Whether others' friend requests wait for his answer. */
  allowType: 'ALLOW_TYPE_NEED_CONFIRM' | 'ALLOW_TYPE_ALLOW_ANY'
}
export interface Friend {
  userID: string
  remark: string
  profile: User
}
/** A is the one who asks, B the one he asks about. */
export type Relation = 'SNS_TYPE_NO_RELATION' | 'SNS_TYPE_A_WITH_B' | 'SNS_TYPE_B_WITH_A' | 'SNS_TYPE_BOTH_WAY'
export interface FriendApplication {
  userID: string
  nick: string
  avatar: string
  wording: string
  time: number
  type: 'Pendency_Type_ComeIn'
}

export type Role = 'owner' | 'admin' | 'member'
export interface Member {
  userID: string
  nick: string
  avatar: string
  nameCard: string
  role: Role
  joinTime: number
  /** Until then he can't send; 0: he can. */
  muteUntil: number
}
export interface Group {
  groupID: string
  /** Anybody may enter a live room; it is no conversation in anybody's list. */
  type: 'Public' | 'LiveRoom'
  name: string
  avatar: string
  introduction: string
  notification: string
  /** Whether who wants to join waits for an admin. */
  joinOption: 'free' | 'approval'
  memberCount: number
  maxMemberCount: number
  groupCustomField: { key: string; value: string }[]
  /** The user himself, as a member. */
  selfInfo?: Member
}
export interface GroupApplication {
  groupID: string
  userID: string
  nick: string
  avatar: string
  applyMessage: string
  time: number
}
