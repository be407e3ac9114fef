/*
 * Turns rows of three kinds of goods into one common shape, so that a card can be drawn without
 * knowing the row's field names. The kind's key picks the mapper, and the mapper also decides
 * which page a tap opens. Only `mall` fills in `fullPrice`.
 */
import type { MallGoods, PartnerGoods, PointsGoods } from '@/common/goods/api'
import type { Route } from '@/routes'

/** What a card shows, mapped from each kind's row. */
interface CardModel {
  /** The goods page to open. */
  page: Route
  id: number
  picture: string
  name: string
  /** Prefix (small), amount (large) and suffix (small). */
  price: [string, string, string]
  /** The regular price, for non-members. */
  fullPrice?: string
  sold: string
}
export interface GoodsRows {
  mall: MallGoods
  integral: PointsGoods
  cbean: PartnerGoods
}

/**
 * A kind added to `GoodsRows` doesn't compile until it has a mapper here.
 */
export const cardModels: { [K in keyof GoodsRows]: (row: GoodsRows[K]) => CardModel } = {
  mall: ({ id, thumb, title, price, no_price, sales_sort }) => ({
    page: 'pages/template/goodsDetails/goodsDetails',
    id,
    picture: thumb,
    name: title,
    price: ['￥', String(price), ''],
    fullPrice: no_price,
    sold: `${sales_sort}已付款`,
  }),
  integral: ({ g_id, gd_main_figure, g_name, integral_price, g_sales_sort }) => ({
    page: 'pages/integral/goodsDetails',
    id: g_id,
    picture: gd_main_figure,
    name: g_name,
    price: ['', String(integral_price), '积分'],
    sold: `已兑${g_sales_sort}件`,
  }),
  cbean: ({ g_id, gd_main_figure, g_name, g_price, g_sales_sort }) => {
    // The decimals go into the small suffix with their point: "12.50" gives "12" and ".50", while
    // 12 gives "12" and an empty suffix.
    const [whole, ...decimals] = String(g_price).split('.')
    return {
      page: 'pages/cbean/goodsDetails',
      id: g_id,
      picture: gd_main_figure,
      name: g_name,
      price: ['¥', whole!, decimals.length === 1 ? `.${decimals[0]}` : ''],
      sold: `${g_sales_sort}付款`,
    }
  },
}
