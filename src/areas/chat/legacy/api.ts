import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** `msg` "already_apply": the other user has asked first. */
    'chat_user/applyfriends': { send: { apply_friend_id: string; remarks: string } }
    'chat_user/delfriends': { send: { friend_id: string } }
    'chat_group/editNickName': { send: { user_id: string | number; to_user_id: string; remarks: string } }
    'chat_user/applylist': { send: LogPage; reply: PageOf<LoggedRequest> }
    'chat_group/applyChatGroupLog': { send: LogPage; reply: LoggedRequest[] }
    'chat_user/delUserApply': { send: { id: number } }
    'chat_group/delUnionApply': { send: { id: number } }
    'transfer/integralSubmit': { send: { receive_id: string; amount: string; pay_password: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `type` 1: a stranger; 3: a friend; 4: a friend's settings. `flag` 1: opened from a live room. */
    'pages/chat/addressBook/userInfo': { query: { type: 1 | 3 | 4; username?: string; flag?: 1 } }
    /** `type` 1: a friend request. Any other asks to join the group whose id is `username`. */
    'pages/chat/addressBook/addApplication': { query: { type: number; username: string } }
    'pages/chat/integral/integral': { query: { chatUsername: string } }
  }
}

declare module '@/kit/events' {
  interface Events {
    /** Points were transferred, with the sender's note. */
    integral: { number: string; giveVal: string }
  }
}

interface LogPage {
  limit: number
  page: number
}

/** A request to become friends or to join a group. */
export interface LoggedRequest {
  id: number
  avatar: string
  nickname: string
  /** 0: waiting; 1: accepted; 2: refused; 3: expired. */
  apply_status: number
  /** The requester's reason. */
  remarks: string
  /** The group's name, for a request to join one. */
  name?: string
}
