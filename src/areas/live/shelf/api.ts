import type { ImportableGoods } from '@/common/live/api'
import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'live_new/goodsSearchIndex': { send: { keyword: string; page: number }; reply: PageOf<ImportableGoods> }
    /** Both change the caller's own shelf. `goods_ids` is joined by ",". */
    'live_new/goodsStore': { send: { goods_ids: string } }
    'live_new/goodsDestroy': { send: { goods_ids: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/Live/goods-choose': { query: { live_id: Id } }
    'pages/Live/goods-delete': { query: { live_id: Id } }
  }
}
