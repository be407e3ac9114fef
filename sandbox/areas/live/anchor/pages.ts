import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/Live/index', as: '13800000001' },
  // It starts by itself, and an account whose live runs couldn't open it again: this one has no permission.
  { route: 'pages/Live/screenPush', as: '13800000008', refused: ['live_new/start'] },
]
