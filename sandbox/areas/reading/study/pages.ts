/*
 * Lists sample visits to the study pages, each with a route, an account and the query it needs.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000001'

/**
 * The ids follow the numbering in companies: 105 is the first company's poster folder, 106 its
 * first video and 11 its first video category.
 */
export const pages: PageSample[] = [
  { route: 'pages/template/school/school', as },
  { route: 'pages/template/school/schoolDetail', as, query: { id: 1 } },
  { route: 'pages/template/school/schoolContent', as, query: { id: 2, type: 1 } },
  { route: 'pages/template/school/content', as: '13800000003', query: { id: 105 } },
  { route: 'pages/template/school/content', as, query: { id: 105, detail_id: 2 } },
  {
    route: 'pages/template/school/schoolVideoList',
    as,
    query: { id: 11, cid: 1 },
    stored: { schoolVideoName: '产地实拍' },
  },
  { route: 'pages/template/school/contentVideo', as, query: { id: 106 } },
  { route: 'pages/template/school/schoolVideo', as, query: { id: 1 } },
]
