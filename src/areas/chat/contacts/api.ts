import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** Finds users by mobile number or nickname. */
    'chat_friend/addSearchIndex': { send: { page: number; keyword: string }; reply: PageOf<FoundUser> }
    /** The accounts of the customer service. */
    'im/serviceIndex': { reply: { data: { account: string; avatar: string; nickname: string }[] } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/mail/userinfo': { query: { imAccount: string } }
    'pages/chat/mail/set': { query: { imAccount: string; remark?: string } }
    'pages/chat/mail/remark': { query: { imAccount: string; remark?: string } }
    'pages/chat/mail/addFriend': { query: { imAccount: string } }
    'pages/chat/mail/search': { query: { keyword?: string } }
    'pages/chat/mail/searchMore': { query: { type: MatchKind; keyword: string } }
  }
}

/** "mail": friends. */
export type MatchKind = 'mail' | 'group'

export interface FoundUser {
  im_account: string
  avatar: string
  nickname: string
}
