/*
 * Lists the red-packet page samples, each route once for either of two accounts. They are built on
 * call, so the goods lookup doesn't run at import.
 */
import type { PageSample } from '../../../core/pages'
import { goodsNamed } from '../../mall/goods'

export const pages = (): PageSample[] => [
  { route: 'pages/hbhl/goodsList', as: '13800000001' },
  { route: 'pages/hbhl/goodsList', as: '13800000003' },
  { route: 'pages/hbhl/hbhl', as: '13800000001', query: { id: goodsNamed('晴雨伞').id } },
  { route: 'pages/hbhl/hbhl', as: '13800000003', query: { id: goodsNamed('晴雨伞').id } },
]
