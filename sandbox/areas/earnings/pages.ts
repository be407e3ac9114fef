import type { PageSample } from '../../core/pages'

const as = '13800000003'
const withoutShares = '13800000001'

export const pages: PageSample[] = [
  { route: 'pages/template/statistics/companyIncome', as },
  { route: 'pages/template/statistics/companyIncome', as: withoutShares, refused: ['company_stat/home'] },
  { route: 'pages/template/statistics/incomemx', as },
  { route: 'pages/template/statistics/goodsIncomemx', as, query: { id: 7001 } },
  { route: 'pages/template/statistics/companyOrder', as, query: { gid: '', cid: 901 } },
  { route: 'pages/template/statistics/goods/stock', as },
  {
    route: 'pages/template/statistics/goods/stockDetail',
    as,
    query: { type: 102, source: 'out', gid: '', dtype: 'year', dval: '2000,2100' },
  },
  { route: 'pages/template/statistics/honour/cate', as },
  { route: 'pages/template/statistics/honour/list', as, query: { id: 1 } },
  { route: 'pages/bonusNew/bonus', as },
  { route: 'pages/bonusNew/bonus', as: withoutShares },
  { route: 'pages/bonusNew/bonusCompany', as, query: { id: 901 } },
  { route: 'pages/bonusNew/bonusGlobal', as, query: { cid: 901 } },
  { route: 'pages/bonusNew/bonusSearch', as },
  { route: 'pages/bonusNew/bonusIncome', as, query: { source: 'all', type: 'month' } },
  { route: 'pages/bonusNew/bonusOrder', as, query: { id: 7001 } },
  { route: 'pages/bonusNew/cashList', as },
  { route: 'pages/bonusNew/cashRecord', as },
]
