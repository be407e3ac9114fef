/*
 * Opens the coupon pages as one account, the receiver and goods pages with a coupon id.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/template/fuli/coupon', as },
  { route: 'pages/template/fuli/sendUser', as, query: { id: 2 } },
  { route: 'pages/template/fuli/goodsList', as, query: { id: 1 } },
]
