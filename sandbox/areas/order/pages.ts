import type { Purchase } from '@/areas/order/api'
import type { PageSample } from '../../core/pages'

const as = '13800000001'
const purchase: Purchase = {
  source: 'mall',
  buy_type: 'now',
  goods_arr: [1, 13].map(goods_id => ({ goods_id, sku_id: 0, count: 2 })),
}

export const pages: PageSample[] = [
  { route: 'pages/order/confirmation_of_order', as, stored: { orderGoodsArr: purchase } },
  { route: 'pages/order/order_list', as },
  { route: 'pages/order/pay_details', as, query: { order_id: 1000, table: 'order_info' } },
  { route: 'pages/order/pay_result', as, query: { order_id: 1002, table: 'order_info' } },
  { route: 'pages/template/address/address', as },
  { route: 'pages/template/address/add_address', as, query: { id: 22 } },
  { route: 'pages/template/address/orderAddressModify', as, query: { id: 1002 } },
  { route: 'pages/template/set_region/set_region', as: '13800000006' },
]
