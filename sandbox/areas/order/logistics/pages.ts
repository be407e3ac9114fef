import type { PageSample } from '../../../core/pages'

const as = '13800000001'
export const pages: PageSample[] = [
  { route: 'pages/order/logistics', as, query: { id: 2014 } },
  { route: 'pages/order/logistics_details', as, query: { ogid: 'SF1428800731', tel: as } },
]
