import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'feedback/home': { reply: ReportHome }
    'feedback/store': { send: FeedbackRecord }
    'feedback/replyIndex': { send: { page: number }; reply: PageOf<AnsweredReport> }
    'inform/home': { reply: ReportHome }
    'inform/store': { send: ComplaintRecord }
    'inform/replyIndex': { send: { page: number }; reply: PageOf<AnsweredReport> }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    /** `id`: the category. */
    'pages/feedback/feedback': { query: { id: Category['id'] } }
    'pages/feedback/complaint': { query: { id: Category['id'] } }
    /** `url`: a web address or a local path. Any `isShare` offers forwarding. */
    'pages/feedback/playVideo': { query: { url: string; isShare?: string } }
  }
}

/* A report is a feedback or a complaint. */

export interface Category {
  id: number | string
  name: string
}

export interface ReportHome {
  /** 1: an answer is waiting to be read. */
  is_reply: number
  cate_list: Category[]
}

export interface ComplaintRecord {
  cate_id: string
  content: string
  /** Full addresses in a complaint, CDN paths in a feedback. */
  images: string[]
}

export interface FeedbackRecord extends ComplaintRecord {
  /** At most one CDN path. */
  videos: string[]
  mobile: string
}

export interface AnsweredReport {
  reply_content: string
  content: string
  /** Full addresses. */
  images: string[] | null
  /** Full addresses; only a feedback has them. */
  videos?: string[] | null
}
