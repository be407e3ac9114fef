/*
 * Lists the goods-management pages to open as samples, each with an account and stored state and
 * most with a query. The entries share one account and, unless they set their own `stored`, the
 * state from `startIn(2, 1)`.
 */
import type { PageSample } from '../../../core/pages'
import { startIn } from '../shops'

const online = { as: '13800000004', stored: startIn(2, 1) }
const shopId = 2
const description = '<p>谷雨前三天采的<b>一芽一叶</b>。</p><p><img src="/files/pic/teapot.png" width="240"></p>'
/**
 * Prices are text with two decimals. The `key` of a row picks one value from each spec in
 * `addGoodsSpecsStr`, here the first of two packagings and the only year.
 */
const specs = {
  addGoodsSpecsStr: '包装:罐装,礼盒;年份:今年春;',
  addGoodsSpecsList: [{ key: '包装:罐装;年份:今年春', price: '158.00', partner_price: '128.00', stock: 40, thumb: '' }],
}

/**
 * A `stored` written after `...online` replaces the shared one whole and is not merged, so the
 * specs page starts with `specs` alone.
 */
export const pages: PageSample[] = [
  { route: 'pages/business/manageGoods/goods', ...online, query: { shopId } },
  { route: 'pages/business/manageGoods/addGoods', ...online, query: { shopId } },
  { route: 'pages/business/manageGoods/addGoods', ...online, query: { shopId, gid: 516 } },
  { route: 'pages/business/manageGoods/cate', ...online, query: { shopId } },
  { route: 'pages/business/manageGoods/specs', ...online, query: { shopId }, stored: specs },
  { route: 'pages/business/manageGoods/goodsInfo', ...online, stored: { addGoodsInfo: description } },
  { route: 'pages/business/manageGoods/freight', ...online, query: { shopId } },
  { route: 'pages/business/manageGoods/freightEdit', ...online, query: { shopId, fid: 25 } },
  { route: 'pages/business/goodsManage/goodsManage', ...online, stored: startIn(7, 2) },
  { route: 'pages/business/goodsManage/goodsManage', ...online },
  { route: 'pages/business/goodsManage/goodsInfo', ...online, query: { gd_content: JSON.stringify(description) } },
  { route: 'pages/business/storeManagement/freightTemplate', ...online },
  { route: 'pages/business/storeManagement/editFreightTemplate', ...online, query: { title: '修改', ft_id: 25 } },
]
