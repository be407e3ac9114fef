/*
 * Adds the honour endpoints and the query of their list page to the interfaces of the request and
 * page modules, and gives the shape of one listed entry.
 */
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'honor_top/home': { reply: { banner: string[]; cate_list: { id: Id; image: string }[] } }
    'honor_top/index': { send: { page: number; cate_id: Id }; reply: PageOf<HonourEntry> }
    'honor_top/like': { send: { id: Id } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/template/statistics/honour/list': { query: { id: Id } }
  }
}

export interface HonourEntry {
  id: Id
  image: string
  title?: string | null
  name: string
  like_count: number
}
