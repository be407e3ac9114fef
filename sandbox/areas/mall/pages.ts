/*
 * Lists sample pages of the mall with their routes, `as` values and queries. `pages` is a
 * function, so goodsNamed looks up the ids when it is called and not while the modules are still
 * loading.
 */
import type { PageSample } from '../../core/pages'
import { goodsNamed } from './goods'

const as = '13800000001'

export const pages = (): PageSample[] => [
  { route: 'pages/tabBar/index', as },
  { route: 'pages/template/goodsDetails/goodsDetails', as, query: { id: 1 } },
  { route: 'pages/integral/goodsDetails', as, query: { id: goodsNamed('保温杯').id } },
  { route: 'pages/hbhl/goodsDetails', as, query: { id: goodsNamed('晴雨伞').id } },
  { route: 'pages/ypjz/goodsDetails', as, query: { id: goodsNamed('云雾绿茶').id, pinId: 1 } },
  { route: 'pages/cbean/goodsDetails', as: '13800000003', query: { id: goodsNamed('土蜂蜜 12瓶').id } },
  { route: 'pages/template/evaluate/evaluateDetail', as, query: { id: 1 } },
]
