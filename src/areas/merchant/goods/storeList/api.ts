import type { Id } from '@/config/request'
import type { CountedPage, ShopId } from '../../api'
import type { GoodsStatus, Numeric } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'store_goods/goodsList': {
      send: { page: number; sg_title: ''; sg_status: GoodsStatus; shop_id: ShopId }
      reply: CountedPage<StoreGoodsRow>
    }
    'store_goods/editInventory': { send: { goods_id: Id; stock: string } }
    'store_goods/updateDraftBox': { send: { goods_id: Id; status: GoodsStatus } }
    'store_goods/isGoodsDel': { send: { goods_id: Id } }

    'goods/goodsList': {
      send: { page: number; per_page: ''; g_title: ''; g_status: GoodsStatus; shop_id: ShopId }
      reply: CountedPage<OnlineGoodsRow>
    }
    'goods/updateDraftBox': { send: { goods_id: Id; g_status: GoodsStatus } }
    'goods/setNewProduct': { send: { goods_id: Id; is_new_type: 0 | 1 } }
    'goods/isGoodsDel': { send: { goods_id: Id } }
  }
}

/** With `f_status` 1 or 2 the goods is being given away. */
export type Giveaway = { f_status: number } | '' | null

export interface StoreGoodsRow {
  sg_id: Id
  sg_title: string
  sg_price: Numeric
  sg_stock: number
  /** Here the number sold. */
  sg_virtual_sales: number
  /** JSON text of a list of paths. */
  sg_goods_img: string
  free_goods?: Giveaway
}

export interface OnlineGoodsRow {
  g_id: Id
  g_title: string
  g_price: Numeric
  g_member_discount: Numeric
  g_goods_num: number
  g_sales: number
  g_is_new: 0 | 1
  /** A path, and the JSON text of a list of paths. */
  goods_details: { gd_main_figure: string; gd_goods_img: string } | null
  /** Empty for goods without specs. */
  goods_sku: unknown[] | null
  free_goods?: Giveaway
}
