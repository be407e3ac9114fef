import type { Id, PageOf } from '@/config/request'
import type { ActivityName } from '../api'

declare module '@/config/request' {
  interface Api {
    'activity/home': { reply: { activity_banner_list: { imageurl: string }[] | null; cate_list: Category[] } }
    'survey/hotIndex': { send: { page: number }; reply: PageOf<HubItem> }
    'activity/search': { send: { keyword: string }; reply: { data: SearchGroup[] } }
  }
}

export interface Category {
  id: Id
  /** What it opens: see `openCategory`. */
  type: number
  name: string
  thumb: string
}

export interface HubItem extends ActivityName {
  id: Id
  /** 0: a paid activity, 1: a regional one, 2: a training camp. */
  type: number
  start_at: string
  end_at: string
}

export interface SearchGroup {
  /** For paid activities: their category. */
  id: Id
  name: string
  list: HubItem[] | null
}
