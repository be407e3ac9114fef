import type { PageSample } from '../../core/pages'

const as = '13800000001'
const stored = { reportInfo: { name: '云岭茶山一日采茶行', thumb: '' } }

export const pages: PageSample[] = [
  { route: 'pages/report/success', as, query: { name: '沈木兮', id: 12, source: 'report', formId: 0 }, stored },
  { route: 'pages/report/success', as, query: { name: '何远山', id: 12, source: 'fill1', formId: 0 }, stored },
  { route: 'pages/train/success', as, query: { name: '沈木兮', id: 2 } },
  { route: 'pages/college/success', stored: { collegePayState: 1 } },
]
