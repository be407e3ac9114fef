import type { Author } from '../groups/api'

export interface VoteRow {
  id: number
  title: string
  /** 0: single choice; otherwise multiple. */
  type: number
  start_at: string
  /** A local time: "2026-04-08 09:30". */
  end_at: string
}
export interface VoteOption {
  id: number
  title: string
  count: number
}
export interface VoteDetail {
  /** `count` is the total on which the percentages are based. */
  vote: VoteRow & { intro: string; count: number; user: Author | null }
  option_list: VoteOption[]
  /** 1: the user has voted, for the options in `has_option_ids`. */
  is_vote: number
  has_option_ids: (string | number)[] | null
}
export interface NewVote extends Pick<VoteRow, 'title' | 'end_at'> {
  intro: string
  type: 0 | 1
  option: { title: string }[]
}

declare module '@/config/request' {
  interface Api {
    /** JSON body, as for `submit`. */
    'chat_vote/add': { send: NewVote; reply: { id: number } }
    'chat_vote/submit': { send: { id: number; option_ids: number[] } }
    'chat_vote/detail': { send: { id: string }; reply: VoteDetail }
    /** The votes that the user created, and those in which he voted. */
    'chat_vote/lst': { send: { page: number }; reply: PageOf<VoteRow> }
    'chat_vote/joinLst': { send: { page: number }; reply: PageOf<VoteRow> }
  }
}

/** `source` is "search" from a conversation opened at a found message. */
type FromConversation = { query: { gid?: string; source?: string } }

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/groupChat/voteMain': FromConversation
    'pages/chat/groupChat/vote': FromConversation
    'pages/chat/groupChat/voteCreat': FromConversation
    'pages/chat/groupChat/voteJoin': FromConversation
    'pages/chat/groupChat/voteDetail': { query: { id: string | number } }
  }
}
