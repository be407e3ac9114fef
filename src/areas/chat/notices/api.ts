import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'notify/home': { reply: NoticeSummary }
    'notify/cateList': { reply: { list: NoticeCategory[] } }
    'notify/index': { send: { page: number; cate_key: string }; reply: PageOf<Notice> }
    /** Reading a notice marks it as read. */
    'notify/detail': { send: { id: number | string }; reply: NoticeText }
    'notify/del': { send: { id: number } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/message/message': { query: { key: string } }
    'pages/chat/message/messageDetail': { query: { id: number | string } }
  }
}

export interface NoticeText {
  content: string
  created_at: string
}

export interface NoticeSummary {
  unread_count: number
  /** The newest notice. */
  last_notify: NoticeText | null
  /** A contract awaiting the user's signature; `ts` is when it was shared. */
  partner_contract: { contract_id: number; ts: number; fill_id: number } | null
  /** The newest unread notice that the home tab shows as a popup. */
  last_popup: { id: number; source: string; content: string } | null
  /** A form that the user is asked to fill in. */
  activity_survey: { survey_id: number } | null
}

export interface NoticeCategory extends Pick<NoticeSummary, 'unread_count' | 'last_notify'> {
  key: string
  title: string
  icon: string
}

export interface Notice extends NoticeText {
  id: number
  title: string
  /** Empty while unread. */
  read_at: string | null
  /** What the notice is about, and its id. */
  source: string
  source_id: number | string
}
