import type { Goods, Sku } from '../mall/goods'

export interface OrderLine {
  goods: Goods
  sku: Sku
  count: number
  /** The unit price, in cents. */
  price: number
}

/**
 * A line with copies of the goods and its SKU, so that no later edit changes an order. Shallow copies are enough: an
 * edit replaces a goods' lists and never changes them.
 */
export const orderLine = (goods: Goods, sku: Sku, count: number, price = sku.price): OrderLine => ({
  goods: { ...goods },
  sku: { ...sku },
  count,
  price,
})
