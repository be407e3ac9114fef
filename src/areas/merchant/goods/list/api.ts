import type { Id, PageOf } from '@/config/request'
import type { ShopId } from '../../api'
import type { GoodsStatus, Numeric } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'goods/lst': {
      send: {
        page: number
        shop_id: ShopId
        status: GoodsStatus
        keyword: string
        /** A field and a direction: "g_price,asc". */
        order: string
        /** Both are "lowest,highest"; either bound may be empty. */
        price_range: string
        sales_range: string
      }
      reply: PageOf<ListedGoods>
    }
    'goods/up': Batch
    'goods/down': Batch
    'goods/del': Batch
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/manageGoods/goods': { query: { shopId: ShopId } }
  }
}

/** Sent as JSON. */
interface Batch {
  send: { shop_id: ShopId; ids: Id[] }
}

export interface ListedGoods {
  g_id: Id
  g_title: string
  g_price: Numeric
  g_sales: number
  total_stock: number
  /** The main picture's address. */
  goods_details: { gd_main_figure: string } | null
}
