import type { PageSample } from '../../../core/pages'
import { startIn } from '../shops'

const online = { as: '13800000004', stored: startIn(2, 1) }
const store = { as: '13800000004', stored: startIn(7, 2) }

export const pages: PageSample[] = [
  { route: 'pages/business/after/afterOrder', ...online, query: { shopId: 2 } },
  { route: 'pages/business/after/afterDetail', ...online, query: { shopId: 2, oid: 101 } },
  { route: 'pages/business/after/afterDetail', ...online, query: { shopId: 2, oid: 105 } },
  { route: 'pages/business/order/afterOrderDetail', ...online, query: { order_id: 105, order_sn: 'TK301500105' } },
  {
    route: 'pages/business/order/afterOrderDetailoffline',
    ...store,
    query: { order_id: 112, order_sn: 'TK303600112' },
  },
  {
    route: 'pages/business/order/applicationReason',
    ...online,
    query: { id: 101, order_sn: 'TK301100101', or_refund_type: 2 },
  },
]
