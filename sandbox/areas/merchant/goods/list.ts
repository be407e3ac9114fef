import { pageOf, type BusinessHandlers } from '../../../core/handlers'
import { yuan } from '../../../core/money'
import { picture, type Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { cheapest, goods, totalStock, type Goods } from '../../mall/goods'
import { ownShop } from '../shops'
import { moveTo, ownGoods, remove, withStatus } from './own'

const priceOf = (one: Goods) => cheapest(one).fullPrice
const sortKeys: Record<string, (one: Goods) => number> = {
  g_create_time: one => one.createdAt,
  edit_at: one => one.listedAt,
  g_sales: one => one.sold,
  g_price: priceOf,
  total_stock: totalStock,
}

function isWithin(value: number, range = '') {
  const [lowest, highest] = range.split(',')
  return (!lowest || value >= Number(lowest)) && (!highest || value <= Number(highest))
}

const forBatch =
  (act: (chosen: Goods[]) => void) =>
  ({ shop_id, ids }: Record<'shop_id' | 'ids', string>, { user }: { user: Person }) => {
    ownShop(user, shop_id)
    const chosen = (JSON.parse(ids) as number[]).map(id => ownGoods(user, id))
    if (!chosen.length) refuse('请选择商品')
    act(chosen)
    return null
  }

export const listActions = {
  'goods/lst': ({ page, shop_id, status, keyword, order, price_range, sales_range }, { user, origin }) => {
    const [field, direction] = order.split(',')
    const key = sortKeys[field!] ?? refuse('排序方式有误')
    const rows = withStatus(goods.all, ownShop(user, shop_id), status)
      .filter(one => one.title.includes(keyword) || String(one.id) === keyword)
      .filter(one => isWithin(priceOf(one) / 100, price_range) && isWithin(one.sold, sales_range))
      .toSorted((a, b) => (key(a) - key(b)) * (direction === 'desc' ? -1 : 1))
      .map(one => ({
        g_id: one.id,
        g_title: one.title,
        g_price: yuan(priceOf(one)),
        g_sales: one.sold,
        total_stock: totalStock(one),
        goods_details: { gd_main_figure: picture(one.pictures[0]!, origin) },
      }))
    return pageOf(rows, page)
  },
  'goods/up': forBatch(chosen => moveTo(4, ...chosen)),
  'goods/down': forBatch(chosen => moveTo(2, ...chosen)),
  'goods/del': forBatch(chosen => remove(...chosen)),
} satisfies Partial<BusinessHandlers>
