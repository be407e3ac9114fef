import type { PageSample } from '../../../core/pages'
import { startIn } from '../shops'

const online = { as: '13800000004', stored: startIn(2, 1) }
const description = '<p>谷雨前三天采的<b>一芽一叶</b>。</p><p><img src="/files/pic/teapot.png" width="240"></p>'

export const pages: PageSample[] = [
  { route: 'pages/business/manageGoods/goodsInfo', ...online, stored: { addGoodsInfo: description } },
  { route: 'pages/business/goodsManage/goodsInfo', ...online, query: { gd_content: JSON.stringify(description) } },
]
