import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'index/guess_you_like_it': { send: { page: number }; reply: PageOf<MallGoods> }
  }
}

/** A row of a mall goods list. Amounts are strings in yuan. */
export interface MallGoods {
  id: number
  thumb: string
  title: string
  /** The member price. */
  price: string
  no_price: string
  sales_sort: number
}

interface OtherGoods {
  id: number
  g_id: number
  gd_main_figure: string
  g_name: string
  g_sales_sort: number
}

/** Sold for points. */
export interface PointsGoods extends OtherGoods {
  integral_price: string | number
}

/** From the business partners' zone. */
export interface PartnerGoods extends OtherGoods {
  g_price: string
}
