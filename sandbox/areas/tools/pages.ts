/*
 * Lists sample openings of the tools' pages, with the query and the stored values that some of
 * them start from.
 */
import type { PageSample } from '../../core/pages'

const as = '13800000001'
const query = { lat: 25.6934, lng: 100.1622 }
const words = ['火锅', '客栈', '便利店']

/**
 * Of the seeded reports, 2 has passed and 3 was rejected, so 3 is one that `area_up/unitUpdate`
 * accepts for editing.
 */
export const pages: PageSample[] = [
  { route: 'pages/around/category', as },
  { route: 'pages/around/search', as, query, stored: { aroundSearchHistory: words } },
  { route: 'pages/around/sendMsg', as, stored: { sendMsgUsers: ['13900010001', '13900010002', '0872-2670003'] } },
  { route: 'pages/around/station', as },
  { route: 'pages/around/stationSearch', as, query, stored: { stationSearchHistory: words } },
  { route: 'pages/tools/report/index', as },
  { route: 'pages/tools/report/reportList', as },
  { route: 'pages/tools/report/detail', as, query: { id: 2 } },
  { route: 'pages/tools/report/add', as },
  { route: 'pages/tools/report/add', as, query: { id: 3 } },
]
