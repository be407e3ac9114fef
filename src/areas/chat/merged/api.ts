declare module '@/config/request' {
  interface Api {
    /** `content` holds messages as other people's apps stored them. */
    'chat_msg/detail': { send: { id: string | number }; reply: { title: string; content: unknown[] } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/merge/merge': { query: { id: string | number } }
  }
}

export {}
