import type { Id } from '@/config/request'

declare module '@/config/request' {
  interface BusinessApi {
    /** An online shop's goods, as the store editor and the stock editor read it. Its pictures are paths. */
    'goods/goodsDetails': { send: { goods_id: Id }; reply: GoodsDetails }
    /** Either one stock with the goods' unchanged prices, or as JSON the stock of every SKU by its row's position. */
    'goods/editInventory': {
      send: {
        goods_id: Id
        g_goods_num?: string
        g_price?: Numeric
        g_member_discount?: Numeric
        sku?: Record<string, { id: Id; sku_stock: string }>
      }
    }
  }
}

/** The host sends amounts and counts either way. */
export type Numeric = string | number

/** 0 deleted, 1 under review, 2 off the shelf, 3 refused, 4 on sale, 5 draft, 6 sold out. */
export type GoodsStatus = 0 | 1 | 2 | 3 | 4 | 5 | 6

export interface SpecName {
  id: Id
  attr_name: string
}
export interface SpecValue {
  id: Id
  attr_value: string
}
export interface Parameter {
  name: string
  val: string
}

export interface StoredSku {
  id: Id
  /** The id of one value of each spec. */
  sku_value: Id[]
  /** The values' texts, joined by a blank. */
  sku_title: string
  sku_price: Numeric
  sku_member_discount: Numeric
  sku_stock: number
  sku_thumb: string
}

/** A value of the first spec with one of the second. */
export interface SpecPair {
  attr_name: string
  attr_value: string
  /** From the host it is the list's JSON text. */
  gav_id: Id[] | string
  /** From the host: the SKU's id. */
  id?: Id
  createtime?: Numeric
}

export interface GoodsDetails {
  data: {
    g_id: Id
    g_title: string
    goods_details: {
      gd_main_figure: string
      /** JSON text of a list of paths. */
      gd_goods_img: string
      /** JSON text of a list of `Parameter`. */
      gd_attribute: string | null
      gd_description: string
    }
    /** Empty for goods without specs. */
    goods_sku: StoredSku[]
    /** The specs' ids. */
    sku_value: Id[]
    /** The same, joined by ",". */
    g_spec_id_arr: string
    g_distribution: string
    g_template_id: Id
    g_keywords: string
    category_id: Id
    category_name: string
    g_price: Numeric
    g_member_discount: Numeric
    g_goods_num: number
    /** 0: shown on the shop's home. */
    g_index_is_show: 0 | 1
    g_virtual_sales: 0 | 1
    /** JSON text of a list of codes. */
    g_interests_protection: string
  }
  freight_template: { ft_title: string } | null
  spec_id_arr: SpecName[]
  /** The value ids of each SKU. */
  sku_value: Id[][]
  /** Each value of the first spec, with the texts of its second values run together. */
  sku: { title: string; attr_value: string }[]
  combination_attr: SpecPair[]
}
