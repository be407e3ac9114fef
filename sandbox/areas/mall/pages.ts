import type { PageSample } from '../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/tabBar/index', as },
  { route: 'pages/template/goodsDetails/goodsDetails', as, query: { id: 1 } },
  { route: 'pages/template/evaluate/evaluateDetail', as, query: { id: 1 } },
]
