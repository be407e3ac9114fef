import { goods } from '../mall/goods'
import { table } from '../memory'

/** What partners have bought into stock, to be sent out piece by piece. */
export const warehouse = table<{ id: number; user: number; store: number; sku: number; count: number }>(
  'warehouse',
  () =>
    goods.all
      .slice(0, 3)
      .map(({ skus }, i) => ({ id: i + 1, user: 3, store: 12, sku: skus[0]!.id, count: 20 - i * 6 })),
)
