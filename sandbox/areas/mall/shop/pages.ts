/*
 * Lists sample pages of shops 1 and 2. Category 200 in the second one is 水果, the first child of
 * the second top-level category.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/template/shop/shop', as: '13800000001', query: { id: 1 } },
  { route: 'pages/template/shop/seach', query: { shop_id: 1, cate_id: 200 } },
  { route: 'pages/template/set/lineShop', as: '13800000001', query: { shop_id: 1 } },
  { route: 'pages/template/shop/shopMaterial', as: '13800000001', query: { shop_id: 2 } },
]
