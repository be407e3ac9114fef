/*
 * Lists samples of the store editor's pages, both blank and with a `g_id` to edit, for one account
 * in two start states.
 */
import type { PageSample } from '../../../../core/pages'
import { startIn } from '../../shops'

const store = { as: '13800000004', stored: startIn(7, 2) }
/**
 * The later `stored` replaces the one from `store`; the account stays the same.
 */
const online = { ...store, stored: startIn(2, 1) }

export const pages: PageSample[] = [
  { route: 'pages/business/goodsManage/publishGoods', ...store, query: { title: '编辑', g_id: 9001 } },
  { route: 'pages/business/goodsManage/publishGoods', ...store },
  { route: 'pages/business/goodsManage/publishGoods', ...online, query: { title: '编辑', g_id: 501 } },
  { route: 'pages/business/goodsManage/addGoods', ...online, query: { type: 2, g_id: 505 } },
  { route: 'pages/business/goodsManage/addGoods', ...online, query: { type: 1 } },
]
