/*
 * Lists sample openings of the live play page, differing only in their `liveId`.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/Live/play', as, query: { liveId: 2701 } },
  { route: 'pages/Live/play', as, query: { liveId: 2702 } },
  { route: 'pages/Live/play', as, query: { liveId: 2705 } },
]
