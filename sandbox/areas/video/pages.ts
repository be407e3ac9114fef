/*
 * Lists sample openings of the video pages, with the query or stored values that some start from.
 */
import type { PageSample } from '../../core/pages'
import { prolificCreator } from './seed'

const as = '13800000001'

/**
 * Index 46 lies deep in the prolific creator's 55 public works. Video 1 is the oldest seed.
 */
export const pages: PageSample[] = [
  { route: 'pages/tabBar/video', as },
  { route: 'pages/video/playVideo', as, stored: { user_id: prolificCreator, type: 0, play_index: 46 } },
  { route: 'pages/video/playSingleVideo', as, query: { id: 1 } },
  { route: 'pages/video/mineVedio', as },
  { route: 'pages/video/mineVedio', as, query: { id: 1702 } },
  { route: 'pages/seach/searchUser', as },
  { route: 'pages/video/publish', as },
  { route: 'pages/video/see', as, query: { permissions: 1 } },
  { route: 'pages/video/goods', as, query: { goods_id: '' } },
]
