import type { Toggled } from '@/common/data/toggle'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** `is_vital` 1: the important notices. `is_login` comes with `only_collect`. */
    'system_notice/index': {
      send: { page?: number; is_vital?: 0 | 1; keyword?: string; only_collect?: 1 }
      reply: PageOf<Headline>
      more: { is_login: number }
    }
    'system_notice/detail': { send: { id: Id }; reply: Headline }
    /** These two flip the user's state. */
    'system_notice/praise': { send: { id: Id } }
    'system_notice/collect': { send: { id: Id } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/notice/detail': HeadlineInputs
    'pages/notice/rich': HeadlineInputs
    'pages/notice/web': HeadlineInputs
    'pages/notice/webNvue': HeadlineInputs
  }
}

declare module '@/kit/events' {
  interface Events {
    headlinePraised: Toggled
    headlineCollected: Toggled
  }
}

interface HeadlineInputs {
  query: { id: Id }
}
export interface Headline {
  id: Id
  title: string
  /** "image", "html", "inside_url" or "outside_url". */
  type: string
  /** By `type`: picture addresses, HTML or a web address. */
  content: string[] | string
  /** May be empty. */
  cover_image: string
  read_count: number
  praise_count: number
  is_praise: number
  is_collect: number
  created_at: string
}
