import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** An empty `source_key` asks for the tickets of all activities. */
    'ticket/index': { send: { page: number; source_type: string; source_key: Id }; reply: PageOf<Ticket> }
    'ticket/give': { send: { id: Id; user_id: Id } }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `id` is the activity's, or empty. */
    'pages/report/ticket': { query: { id: Id; type: 'activity' } }
    /** `id` is the ticket's. */
    'pages/report/sendUser': { query: { id: Id } }
  }
}
export interface Ticket {
  id: Id
  /** 1 and 2: it can no longer be used. */
  status: number
  /** The text of the code that the staff scan. */
  qrcode: string
}
