import type { PageSample } from '../../../core/pages'

const route = 'pages/report/demeanour'

export const pages: PageSample[] = [
  { route, as: '13800000003', query: { id: 12 } },
  { route, query: { id: 1 } },
]
