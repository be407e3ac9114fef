/*
 * Lists the page routes of the local area with the query, account and stored data each is opened
 * with. The samples near the old town share one point, both as query parameters and as the stored
 * nearby address.
 */
import type { PageSample } from '../../core/pages'

/**
 * Samples that carry this number are opened as that account; the rest name none.
 */
const as = '13800000001'
const dali = { lat: 25.6934, lan: 100.1622 }
const stored = { nearbyAddress: { ...dali, poiName: '大理古城' } }

export const pages: PageSample[] = [
  { route: 'pages/tabBar/nearby', stored },
  { route: 'pages/around/food', query: { source: 'offline', id: 1, name: '美食', ...dali }, stored },
  { route: 'pages/around/class', query: { source: 'epc', id: '', name: '体验中心', ...dali } },
  { route: 'pages/around/shopSearch', query: dali },
  { route: 'pages/around/mapShop', query: { source: 'epc', ...dali } },
  { route: 'pages/around/index', as, query: { id: 7 }, stored },
  // No pictures and no goods.
  { route: 'pages/around/index', query: { id: 117 } },
  { route: 'pages/around/goodsInfo', query: { id: 9001 } },
  { route: 'pages/around/confirm_order', as, query: { goods_id: 9001, num: 1 } },
  { route: 'pages/around/check', as, query: { id: 7, name: '阿岚茶室（古城店）' } },
]
