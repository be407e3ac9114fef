/*
 * Lists the group buying pages with the query or stored goods they are opened with.
 */
import type { PageSample } from '../../../core/pages'

const as = '13800000003'
/**
 * `pid` 2 is the offer of eggs at 3690 cents, so `gprice` has to read 36.90.
 */
const ypjzGoodsInfo = {
  gname: '散养土鸡蛋 30枚 防震包装',
  gprice: '36.90',
  gimg: 'pic/egg.png',
  sname: '小满农场',
  simg: 'pic/man-farmer.png',
  pid: 2,
}

export const pages: PageSample[] = [
  { route: 'pages/ypjz/ypjz', as },
  { route: 'pages/ypjz/ypjz', as, query: { source: 'pay' } },
  { route: 'pages/ypjz/confirmation_of_order', as, stored: { ypjzGoodsInfo } },
]
