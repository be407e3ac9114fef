import type { Sku, SpecGroup } from '../goods/api'

declare module '@/config/request' {
  interface Api {
    'cart/index': { reply: CartRecord | null }
    'cart/skuShow': { send: { cart_id: number; goods_id: number }; reply: CartSkuOptions }
    'cart/skuCartUpdate': {
      /** `type` 1 sets the quantity; 2 also the SKU: `sku` holds its value ids joined with "|". */
      send: { cart_id: number; goods_num: number; type: 1 | 2; sku?: string; goods_id?: number }
      /** The first entry holds the new lines of the changed line's shop. */
      reply: CartShop[]
    }
    /** `cart_ids` are joined with ",". */
    'cart/delCart': { send: { cart_ids: string } }
  }
}

declare module '@/kit/pages' {
  interface PageInputs {
    'pages/cart/cart': {}
  }
}

export interface CartRecord {
  goods_list: CartShop[]
  /** Set: the buyer pays `price`, otherwise `no_price`. */
  is_vip: 0 | 1
  /** 0: the buyer has no region yet. */
  is_finalAddress: 0 | 1
}

export interface CartShop {
  shop_name: string
  shop_headimage: string
  child: CartLine[]
}

/** Amounts are strings in yuan. */
export interface CartLine {
  id: number
  goods_id: number
  goods_sku_id: number
  title: string
  thumb: string
  /** The chosen values as text; empty for goods without specifications. */
  attr_choose: string
  /** The member price. */
  price: string
  no_price: string
  goods_num: number
  stock: number
}

/** What a line can be changed to. */
export interface CartSkuOptions {
  /** The line's present SKU, which `sku_list` may no longer hold. `sku_value` is joined with "|", not JSON. */
  sku_info: Sku & { sku_value: string }
  sku_list: Record<string, Sku>
  spec: SpecGroup[]
}
