/** What the host knows of a group. The group's settings add their fields. */
export interface GroupRecord {
  /** Applications to join that wait for an answer. */
  apply_count: number | string
}

declare module '@/config/request' {
  interface Api {
    'chat_group/show': { send: { gid: string }; reply: GroupRecord }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/chat/chat': { query: { username: string } }
    /** `time` is the found message's, in seconds. */
    'pages/chat/chat/chatSearch': { query: { username: string; time: string | number } }
    'pages/chat/groupChat/chat': { query: { id: string } }
    'pages/chat/groupChat/chatSearch': { query: { id: string; sequence: string | number } }
    'pages/chat/video/video': { query: { url: string } }
  }
}
