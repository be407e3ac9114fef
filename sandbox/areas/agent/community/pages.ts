/*
 * Samples of the community pages, mostly seen as one user. Member 1 is directly below that user,
 * as visibleId requires, and the search for 139 matches the mobile numbers of generated members.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000003'

export const pages: PageSample[] = [
  { route: 'pages/cbean/cbeanNew/index', as },
  { route: 'pages/cbean/cbeanNew/index', as: '13800000002' },
  { route: 'pages/cbean/cbeanNew/search', as },
  { route: 'pages/cbean/cbeanNew/more', as, query: { t: 2, k: '139' } },
  { route: 'pages/cbean/cbeanNew/member', as, query: { id: 1 } },
  { route: 'pages/cbean/cbeanNew/memberNew', as, query: { id: 1 } },
  { route: 'pages/cbean/cbeanNew/achievement', as, query: { uid: 1 } },
  { route: 'pages/cbean/cbeanNew/money', as, query: { uid: 1 } },
  { route: 'pages/cbean/goodsList', as },
]
