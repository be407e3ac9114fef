import type { Id, PageOf } from '@/config/request'
import type { FavouriteItem, FavouriteSource } from '../messages/api'

/** A kept message. Its writers store exactly one item. */
export interface FavouriteRecord {
  id: Id
  source: FavouriteSource
  /** Who said it, or in which group. */
  title: string
  sub_title: string
  updated_at_text: string
  content: FavouriteItem[]
}

declare module '@/config/request' {
  interface Api {
    /** `type` is empty for all, else a filter from 1 to 6. */
    'chat_collect/index': { send: { type: string; keyword: string; page: number }; reply: PageOf<FavouriteRecord> }
    'chat_collect/detail': { send: { id: Id }; reply: FavouriteRecord }
    'chat_collect/delete': { send: { id: Id } }
    /** JSON body. */
    'chat_collect/update': { send: { id: Id; content: FavouriteItem[] } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/chat/collect/collect': {}
    'pages/chat/collect/coloectList': { query: { type: string } }
    'pages/chat/collect/detail1': { query: { id: Id } }
    'pages/chat/collect/edit': { query: { id: Id } }
  }
}
