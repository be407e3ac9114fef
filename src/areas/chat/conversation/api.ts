/**
 * Declares the queries of the conversation pages.
 */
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

/**
 * Makes this file a module, so the declaration above extends `PageInputs` instead of declaring the
 * module afresh.
 */
export {}
