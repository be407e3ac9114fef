/*
 * Lists the service order pages to sample, both for id 2012 and the same user.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'
export const pages: PageSample[] = [
  { route: 'pages/order/orderDetail', as, query: { order_id: 2012, table: 'service_order' } },
  { route: 'pages/order/verification', as, query: { val: 2012, name: '手作茶点与工夫茶体验' } },
]
