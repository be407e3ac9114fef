/*
 * Gives three tab pages as samples, all with the same `as` value.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/tabBar/collect', as },
  { route: 'pages/tabBar/follow', as },
  { route: 'pages/tabBar/footprint', as },
]
