/*
 * Lists sample notice pages. The query ids are places in the headline seeds: 1, 2, 3 and 5 are an
 * html, an image, an inside_url and an outside_url headline, so reordering the seeds sends these
 * pages the wrong type.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/notice/list' },
  { route: 'pages/notice/collect', as },
  { route: 'pages/notice/imNotice' },
  { route: 'pages/notice/rich', as, query: { id: 1 } },
  { route: 'pages/notice/detail', as, query: { id: 2 } },
  { route: 'pages/notice/webNvue', as, query: { id: 3 } },
  { route: 'pages/notice/web', query: { id: 5 } },
]
