/*
 * Lists the samples of both kinds of statistics pages, all for one account. The last three share
 * one goods id, looked up on call. The two group logs differ in group and status.
 */
import type { PageSample } from '../../../core/pages'
import { goodsNamed } from '../../mall/goods'

const as = '13800000003'

export function pages(): PageSample[] {
  const query = { id: goodsNamed('晴雨伞').id }
  return [
    { route: 'pages/ypjz/statistics', as },
    { route: 'pages/ypjz/incomeLog', as },
    { route: 'pages/ypjz/joinLog', as, query: { pid: 5, status: 1 } },
    { route: 'pages/ypjz/joinLog', as, query: { pid: 7, status: 2 } },
    { route: 'pages/hbhl/statistics', as },
    { route: 'pages/hbhl/rewardLog', as, query },
    { route: 'pages/hbhl/playerOrder', as, query },
    { route: 'pages/hbhl/playerIncome', as, query },
  ]
}
