/*
 * Opens the points pages, the goods list without a user and the others as one sample user. Both
 * recharge samples use the number 250.
 */
import type { PageSample } from '../../../core/pages'

export const pages: PageSample[] = [
  { route: 'pages/template/wallet/integral', as: '13800000001' },
  { route: 'pages/integral/recharge', as: '13800000001', query: { num: 250 } },
  { route: 'pages/integral/rechargeSuccess', as: '13800000001', query: { beanNum: 250 } },
  { route: 'pages/integral/integralLog', as: '13800000001' },
  { route: 'pages/integral/goodsList' },
  { route: 'pages/template/wallet/lottery', as: '13800000001' },
  { route: 'pages/template/wallet/lotterylog', as: '13800000001' },
]
