/*
 * Serves the merchants' directory: the trades in pages of 15, and the allied shops within 100 km
 * of the position that the caller sends, nearest first.
 */
import { pageOf, type Handlers } from '../../../core/handlers'
import { findShops, matchesKeyword, trades, type Shop } from '../shops/shops'

const reachMetres = 100_000

export const directoryActions = {
  'base_shop/catelist': ({ page }) => pageOf(trades, page, 15).data.map(({ id, name }) => ({ id, name })),
  'base_shop/index': ({ cate_id, keyword = '', ...where }) => {
    // A chosen trade wins: the keyword is then not looked at.
    const fits = (shop: Shop) => (cate_id ? shop.trade.id === Number(cate_id) : matchesKeyword(shop, keyword))
    return findShops(where, reachMetres, shop => shop.isAllied && fits(shop))
  },
} satisfies Partial<Handlers>
