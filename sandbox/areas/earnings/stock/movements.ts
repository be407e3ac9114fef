import type { Direction } from '@/areas/earnings/stock/api'
import type { Person } from '../../../core/people'
import { memory } from '../../../core/tables'
import { hour } from '../../../core/time'
import { warehouseOf } from '../../agent/warehouse/stock'
import { products, type Product } from '../sales'

/** Title, direction and the usual number of pieces. The app has no picture for the last kind. */
const kindRows: [string, Direction, number][] = [
  ['进货入库', 'in', 60],
  ['销售出库', 'out', 48],
  ['退货入库', 'in', 9],
  ['破损出库', 'out', 3],
  ['赠品出库', 'out', 8],
  ['盘盈入库', 'in', 4],
  ['补发出库', 'out', 4],
  ['领用出库', 'out', 5],
  ['调拨入库', 'in', 28],
  ['盘亏出库', 'out', 2],
  ['品鉴出库', 'out', 6],
  ['换货入库', 'in', 6],
  ['礼品出库', 'out', 7],
  ['调拨出库', 'out', 14],
  ['捐赠出库', 'out', 5],
]
export const kinds = kindRows.map(([title, direction, pieces], index) => ({
  id: 101 + index,
  title,
  direction,
  pieces,
}))

export const stockedGoods = products.slice(0, 4)

export interface StockMovement {
  id: number
  kind: (typeof kinds)[number]
  product: Product
  count: number
  at: number
}

/** Three years of movements, the newest first. */
const movements = memory('stock movements', () => {
  const now = Date.now()
  return Array.from({ length: 4400 }, (_, index): StockMovement => {
    const kind = kinds[index % kinds.length]!
    const count = Math.ceil(kind.pieces * (0.6 + ((index * 7) % 11) / 12))
    return { id: 90000 - index, kind, product: stockedGoods[index % 4]!, count, at: now - index * 6 * hour }
  })
})
export const keepsStock = (user: Person) => !!warehouseOf(user)
export const movementsOf = (user: Person) => (keepsStock(user) ? movements() : [])
