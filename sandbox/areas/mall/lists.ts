/*
 * Serves paged goods lists and supplies the row and sorting helpers that the saved, search and
 * shop lists reuse. A request narrows the goods on sale by source and title, sorts them, maps them
 * to rows and leaves the cutting of the page to pageOf. Loading the module also registers one
 * picture with the CDN service.
 */
import type { GoodsSearch } from '@/areas/mall/api'
import type { MallGoods } from '@/common/goods/api'
import { emojiPictures } from '../../services/cdn'
import { pageOf, type Handlers, type Texts } from '../../core/handlers'
import { picture } from '../../core/people'
import { yuan } from '../../core/money'
import { cheapest, goodsOnSale, type Goods } from './goods'

emojiPictures.set('zozive_daz/static/goods/dikou.png', 'admission-tickets')

/** Goods as a row of the mall's lists. */
export function mallRow(one: Goods, origin: string): MallGoods {
  const { price, fullPrice } = cheapest(one)
  return {
    id: one.id,
    thumb: picture(one.pictures[0]!, origin),
    title: one.title,
    price: yuan(price),
    no_price: yuan(fullPrice),
    sales_sort: one.sold,
  }
}

const otherRow = (one: Goods, origin: string) => ({
  id: one.id,
  g_id: one.id,
  gd_main_figure: picture(one.pictures[0]!, origin),
  g_name: one.title,
  g_sales_sort: one.sold,
})

/** By "sales" or by "price"; any other order keeps the catalogue's. */
export function sortGoods(found: Goods[], order?: string, direction?: string) {
  // Best sellers come first whatever `direction` says. toSorted copies, so the caller's array
  // keeps its order, and equal sales stay in catalogue order.
  if (order === 'sales') return found.toSorted((a, b) => b.sold - a.sold)
  if (order !== 'price') return found
  // Points goods are compared by the points of their first SKU, since that is what their list
  // shows.
  const priceOf = (one: Goods) => (one.source === 'integral' ? one.skus[0]!.points : cheapest(one).price)
  // With prices 500 and 300 the difference is 200, so 300 goes first; "desc" makes it -200 and 500
  // leads. Any other direction ascends.
  return found.toSorted((a, b) => (priceOf(a) - priceOf(b)) * (direction === 'desc' ? -1 : 1))
}

/**
 * `desc` carries the direction, not a flag. An empty keyword is part of every title, so it filters
 * nothing out.
 */
function search(source: Goods['source'], { keyword = '', order, desc }: Partial<Texts<GoodsSearch>>) {
  const found = goodsOnSale(source).filter(one => one.title.includes(keyword))
  return sortGoods(found, order, desc)
}

/** Shuffles similar neighbours apart. The order is fixed, so that pages never repeat a row. */
const shuffled = (all: Goods[]) => all.toSorted((a, b) => ((a.id * 37) % 101) - ((b.id * 37) % 101))

export const goodsLists = {
  'index/guess_you_like_it': ({ page }, { origin }) =>
    pageOf(
      shuffled(goodsOnSale()).map(one => mallRow(one, origin)),
      page,
    ),
  'goods/integralIndex': (fields, { origin }) =>
    pageOf(
      search('integral', fields).map(one => ({ ...otherRow(one, origin), integral_price: one.skus[0]!.points })),
      fields.page,
    ),
  'goods/dailiIndex': (fields, { origin }) =>
    pageOf(
      search('daili', fields).map(one => ({ ...otherRow(one, origin), g_price: yuan(cheapest(one).fullPrice) })),
      fields.page,
    ),
} satisfies Partial<Handlers>
