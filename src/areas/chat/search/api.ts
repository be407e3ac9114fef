export type SearchSource = 'single' | 'group'

/** `cid` is the peer's chat account or the group's id. */
type InConversation = { query: { cid: string; source: SearchSource } }

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/mail/searchChatMsg': { query: { id: string } }
    'pages/chat/mail/searchGroupMsg': { query: { id: string } }
    'pages/chat/mail/searchChatDate': InConversation
    'pages/chat/mail/searchChatImg': InConversation
    'pages/chat/mail/searchChatVideo': InConversation
    'pages/chat/mail/searchChatFile': InConversation
    'pages/chat/mail/searchChatLink': InConversation
    'pages/chat/mail/searchChatMember': { query: { cid: string } }
    /** `uid` is the member's chat account. */
    'pages/chat/mail/searchChatMemberMsg': { query: { cid: string; uid: string } }
  }
}
