/*
 * Gives two search samples, one with a stored history and one with a keyword.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/seach/history', stored: { history: ['蜂蜜', '帐篷', '云雾绿茶', '四件套'] } },
  { route: 'pages/seach/seach', query: { keyword: '茶' } },
]
