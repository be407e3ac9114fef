import type { FoundGoods } from '@/areas/mall/search/api'

declare module '@/config/request' {
  interface Api {
    /** The host's permission to upload a video. */
    'video/signature': { reply: { signature: string } }
    'video/release': { send: NewVideo }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/video/see': { query: { permissions: Visibility } }
    'pages/video/goods': { query: { goods_id: NewVideo['goods_id'] } }
  }
}

declare module '@/kit/storage' {
  /** The goods picker's search, as it was at its last "确定". */
  interface Stored {
    page: number
    videoKeyword: string
    load: 'more' | 'no-more'
    goodsList: FoundGoods[]
  }
}

/** 1: public; 2: private. */
export type Visibility = 1 | 2

export interface NewVideo {
  video_url: string
  video_cover_url: string
  title: string
  address: string
  permissions: Visibility
  /** Each id after a comma: ",12,34". Empty without goods. */
  goods_id: string
}
