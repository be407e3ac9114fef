import type { Author } from '../groups/api'

export interface RelayHeader {
  title: string
  /** The note below the lines. */
  intro: string
  example: string
}

/** A line of a relay list. The first one also carries the header. */
export interface RelayEntry extends Partial<RelayHeader> {
  type: 'text'
  content: string
  /** The user id of its writer. */
  uid: string | number
  /** In a continuation: the position of the line that this one deletes or replaces. */
  del_index?: number
  edit_index?: number
}

export interface RelayData {
  last_relay: { content: RelayEntry[] | null } | null
  /** Who started the list. */
  relay_user: Author | null
  user_count: number
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `source` is "search" from a conversation opened at a found message. */
    'pages/chat/groupChat/long': { query: { gid: string; source?: string } }
    /** `lid` is the id on the list's card. */
    'pages/chat/groupChat/longJoin': { query: { gid: string; lid: string | number } }
  }
}
