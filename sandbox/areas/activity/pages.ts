import type { PageSample } from '../../core/pages'
import { batchCode } from './checkIn/codes'

const as = '13800000001'
const staff = '13800000003'
const stored = { reportInfo: { name: '云岭茶山一日采茶行', thumb: '' } }

export const pages: PageSample[] = [
  { route: 'pages/spread/enter', as: staff },
  { route: 'pages/activity/more', as },
  { route: 'pages/activity/searchNew', as },
  { route: 'pages/report/index', as, query: { type: 1 } },
  { route: 'pages/report/search', as, query: { type: 2, k: '会' } },
  { route: 'pages/report/detail', as, query: { id: 12 } },
  { route: 'pages/report/detail', query: { id: 6 } },
  { route: 'pages/train/train', as },
  { route: 'pages/train/search', as, query: { k: '百日' } },
  { route: 'pages/train/detail', as, query: { id: 2 } },
  { route: 'pages/train/detail', as, query: { id: 9 } },
  { route: 'pages/report/report', as, query: { id: 2, count: 0, cid: '' } },
  { route: 'pages/report/report', as, query: { id: 12, count: 5, cid: '' } },
  { route: 'pages/train/report', as, query: { id: 2, fee: '199.00', cid: '' } },
  { route: 'pages/report/reportList', as, query: { id: 12 } },
  { route: 'pages/report/report1', as, query: { id: 3, aid: 12, s: 'fill1' } },
  { route: 'pages/report/signInfo', as: staff, query: { q: batchCode({ user: 1, activity: 12 }) } },
  { route: 'pages/report/signResult', as: staff, query: { s: 1, t: '签到成功' } },
  { route: 'pages/report/success', as, query: { name: '沈木兮', id: 12, source: 'report', formId: 0 }, stored },
  { route: 'pages/report/success', as, query: { name: '何远山', id: 12, source: 'fill1', formId: 0 }, stored },
  { route: 'pages/train/success', as, query: { name: '沈木兮', id: 2 } },
  { route: 'pages/college/success', stored: { collegePayState: 1 } },
]
