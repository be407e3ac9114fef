/*
 * Types the region request: `pid` is the parent's id, empty for provinces, which are `level` 1.
 */
import type { Id } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'cart/getAreaDatas': { send: { pid: Id; level: 1 | 2 | 3 }; reply: Region[] }
  }
}

export interface Region {
  id: number
  name: string
  pinyin: string
  /** Longitude and latitude. */
  lan?: string | number
  lat?: string | number
}
