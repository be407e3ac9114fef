import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/report/ticket', as, query: { id: '', type: 'activity' } },
  { route: 'pages/report/sendUser', as, query: { id: 1 } },
]
