/*
 * Lists sample visits to the wallet's pages, each with the account to open it as and, where
 * needed, the query.
 */
import type { PageSample } from '../../core/pages'

const [shopper, partner] = ['13800000001', '13800000003']

/**
 * The ids depend on how many lines the invented history has. Its first balance line is a recharge,
 * so 800001 is the purchase after it. An ordinary user has 90 balance lines, which makes 800150
 * the 61st income line. Adding or removing lines in the history shifts these ids.
 */
export const pages: PageSample[] = [
  { route: 'pages/template/wallet/wallet', as: partner },
  { route: 'pages/template/wallet/balance', as: shopper },
  { route: 'pages/template/wallet/balanceDetail', as: shopper, query: { id: 800001 } },
  { route: 'pages/template/wallet/income', as: partner },
  { route: 'pages/template/wallet/incomeDetail', as: partner, query: { id: 800150 } },
  { route: 'pages/template/wallet/enableIncome', as: partner },
  { route: 'pages/template/wallet/enableIncomeDetail', as: partner, query: { id: 1003 } },
  { route: 'pages/template/wallet/cashApply', as: shopper, query: { num: '520.00', source: 'balance' } },
  { route: 'pages/template/wallet/cashlog', as: partner, query: { source: 'promotion' } },
  { route: 'pages/template/wallet/invest', as: shopper, query: { num: '12.30' } },
  { route: 'pages/template/wallet/changePayPwd', as: shopper },
  { route: 'pages/template/statistics/statistics', as: partner },
  { route: 'pages/share-income-statistics/share-income-statistics', as: partner },
  { route: 'pages/income-detail/income-detail', as: partner },
  { route: 'pages/shar-order-all-detail/shar-order-all-detail', as: partner },
]
