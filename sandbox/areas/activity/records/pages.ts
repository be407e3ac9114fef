import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/report/integral', as, query: { id: 12 } },
  { route: 'pages/report/integral', as, query: { id: 3 } },
  { route: 'pages/train/record', as },
]
