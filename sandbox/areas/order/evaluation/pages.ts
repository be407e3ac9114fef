import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/template/AftersalesService/discuss', as: '13800000001', query: { order_id: 2019, is_under: 1 } },
]
