import type { Id } from '@/config/request'
import type { ShopId } from '../../api'
import type { GoodsStatus, Numeric, Parameter, SpecName } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'goods/detail': { send: { shop_id: ShopId; id: Id }; reply: LoadedGoods }
    /** JSON. `operate` 1 publishes, 2 saves a draft. */
    'goods/add': { send: GoodsBody & { shop_id: ShopId; operate: 1 | 2 } }
    /** JSON. */
    'goods/edit': { send: GoodsBody & { shop_id: ShopId; id: Id } }
    'goods/config': {
      send: { shop_id: ShopId }
      reply: { cate_list: (GoodsCategory & { children?: GoodsCategory[] })[]; spec_list: SpecName[] }
    }
    'goods/genSpec': { send: { shop_id: ShopId; spec_str: string }; reply: GeneratedSpecs }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/business/manageGoods/addGoods': { query: { shopId: ShopId; gid?: Id } }
    'pages/business/manageGoods/cate': { query: { shopId: ShopId } }
    'pages/business/manageGoods/specs': { query: { shopId: ShopId } }
  }
}

export interface GoodsCategory {
  id: Id
  name: string
  pid: Id
}

/** One priced combination. Goods without specs have one, with an empty `key` and `thumb`. */
export interface SpecRow {
  key: Id
  price: Numeric
  partner_price: Numeric
  stock: Numeric
  thumb: string
}

export interface GoodsBody {
  /** Addresses; the first is the main picture. */
  gd_goods_img: string[]
  g_title: string
  category_id: Id
  g_template_id: Id
  gd_attribute: Parameter[]
  g_interests_protection: Numeric[]
  gd_content: string
  /** Such as "颜色:红,蓝;尺码:S;". Empty for goods without specs. */
  spec_str: string
  spec_list: SpecRow[]
}

export interface LoadedGoods extends Partial<GoodsBody> {
  category_name?: string
  g_template_name?: string
  g_status?: GoodsStatus
  g_status_remark?: string
}

export interface GeneratedSpecs {
  spec_str: string
  /** Equal keys mean the same combination. */
  spec_group_arr: { key: Id; name: string }[]
  /** One entry for each group of the string. */
  spec_arr: { spec_id: Id; spec_values: { spec_value: string }[] }[]
}
