import type { RelayData } from '../relays/api'

declare module '@/config/request' {
  interface Api {
    /** `content` holds messages as other people's apps stored them. A relay list has the other fields. */
    'chat_msg/detail': {
      send: { id: string | number }
      reply: { title: string; content: unknown[]; relay_data?: RelayData; source_id?: string | number }
    }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/merge/merge': { query: { id: string | number } }
  }
}
