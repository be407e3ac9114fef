/*
 * Samples of the bill pages, all opened as one user; 702 and 701 are the ids of that user's seeded
 * refused and approved applications.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000003'

export const pages: PageSample[] = [
  { route: 'pages/bill/index', as },
  { route: 'pages/bill/index', as, data: { tab: 'own' } },
  { route: 'pages/bill/search', as },
  { route: 'pages/bill/purchase', as, query: { gid: 2, sid: 3 } },
  { route: 'pages/bill/purchase', as, query: { bid: 702 } },
  { route: 'pages/bill/purchaseDetail', as, query: { id: 701 } },
]
