import type { PageSample } from '../../../core/pages'
import { startIn } from '../shops'

const online = { as: '13800000004', stored: startIn(2, 1) }
const store = { as: '13800000004', stored: startIn(7, 2) }
const paid = { order_id: 3001, order_sn: 'CX730013001' }

export const pages: PageSample[] = [
  { route: 'pages/business/order/order', ...online },
  { route: 'pages/business/order/order', ...store },
  { route: 'pages/business/order/orderDetail1', ...online, query: paid },
  { route: 'pages/business/order/delivered', ...online, query: paid },
  { route: 'pages/business/order/orderDetail', ...store, query: { order_id: 3031, source: 'scan' } },
]
