import { refuse } from '../../core/refuse'
import { services } from '../local/services'
import { goods, type Goods, type Sku } from './goods'
import { isOnSale } from './listing'

interface Line {
  sku: Pick<Sku, 'id'>
  count: number
}

/** An order's line holds a copy of its SKU. The stock is that of the shop's own, if it still exists. */
function shelfOf({ sku: { id } }: Line) {
  const hasIt = (one: Goods) => one.skus.some(sku => sku.id === id)
  const one = goods.find(hasIt) ?? services.find(hasIt)
  return one && { one, sku: one.skus.find(sku => sku.id === id)! }
}

/** Deducts the stock for all lines, or for none. */
export function takeStock(lines: Line[]) {
  if (!lines.every(({ count }) => Number.isInteger(count) && count > 0)) refuse('购买数量需为正整数')
  const skus = lines.map(shelfOf).map(shelf => (shelf && isOnSale(shelf.one) ? shelf.sku : refuse('商品已下架')))
  lines.forEach(({ count }, index) => (skus[index]!.stock -= count))
  if (skus.every(({ stock }) => stock >= 0)) return
  returnStock(lines)
  refuse('库存不足')
}

export function countSales(lines: Line[]) {
  for (const line of lines) {
    const shelf = shelfOf(line)
    if (shelf) shelf.one.sold += line.count
  }
}

export function returnStock(lines: Line[]) {
  for (const line of lines) {
    const shelf = shelfOf(line)
    if (shelf) shelf.sku.stock += line.count
  }
}
