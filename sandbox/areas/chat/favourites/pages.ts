/*
 * Samples of the favourites pages, opened by list type, by record id or with the seeded bundle,
 * whose id is imported so both stay equal.
 */
import type { PageSample } from '../../../core/pages'
import { everyKindBundleId } from './seed'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/chat/collect/collect', as },
  { route: 'pages/chat/collect/coloectList', as, query: { type: 2 } },
  { route: 'pages/chat/collect/detail1', as, query: { id: 1 } },
  { route: 'pages/chat/collect/edit', as, query: { id: 1 } },
  { route: 'pages/chat/merge/merge', as, query: { id: everyKindBundleId } },
]
