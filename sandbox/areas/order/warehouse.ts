/*
 * Keeps the table of stocked goods, one row for each user's SKU at a store, and its first rows.
 */
import { goods } from '../mall/goods'
import { table } from '../../core/tables'

/** Stock that partners have bought and ship out piece by piece. */
export const warehouse = table<{ id: number; user: number; store: number; sku: number; count: number }>(
  'warehouse',
  () => {
    // The counts fall by 6: 20, 14 and 8.
    const partner = goods.all
      .slice(0, 3)
      .map(({ skus }, i) => ({ user: 3, store: 12, sku: skus[0]!, count: 20 - i * 6 }))
    // Seeding fails if no title starts with these words.
    const [honey, carton] = ['山野土蜂蜜 500g', '山野土蜂蜜 12瓶'].map(
      name => goods.find(({ title }) => title.startsWith(name))!.skus[0]!,
    )
    const shopper = [
      { user: 1, store: 15, sku: honey!, count: 6 },
      { user: 1, store: 15, sku: carton!, count: 2 },
    ]
    return [...partner, ...shopper].map((row, i) => ({ ...row, id: i + 1, sku: row.sku.id }))
  },
)
