/*
 * Lists sample visits to the activity pages, all by one account, with ids that refer to the seeded
 * rows.
 */
import type { PageSample } from '../../core/pages'

const as = '13800000001'

/**
 * Activity 3 is seeded as upcoming, 2 and 9 as under way and 5 as over. Sign-up 22 is the first of
 * activity 4. The scanned text has to equal what codeOf writes, down to the order of its keys.
 */
export const pages: PageSample[] = [
  { route: 'pages/spread/index', as },
  { route: 'pages/spread/index', as, query: { type: 3 } },
  { route: 'pages/spread/spreadSearch', as, query: { k: '地推' } },
  { route: 'pages/spread/more', as, query: { type: 'all', key: '地推' } },
  { route: 'pages/spread/add', as },
  { route: 'pages/spread/edit', as, query: { id: 3, status: 0 } },
  { route: 'pages/spread/detailReport', as, query: { id: 1 } },
  { route: 'pages/spread/detailHasReport', as, query: { id: 5 } },
  { route: 'pages/spread/detailMy', as, query: { id: 2 } },
  { route: 'pages/spread/signInfo', as, query: { q: '{"s":"act_r_si","id":9,"k":"seed9"}', type: 1 } },
  { route: 'pages/spread/appraise', as, query: { id: 22, name: '杨秀兰' } },
]
