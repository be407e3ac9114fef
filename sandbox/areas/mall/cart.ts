/*
 * Adds goods to a buyer's cart, keeping one line for each user and SKU. The SKU arrives as its
 * values joined by "|", and refusals come before the cart is written.
 */
import type { Handlers } from '../../core/handlers'
import { table } from '../../core/tables'
import { refuse } from '../../core/refuse'
import { goods } from './goods'

export const cart = table<{ id: number; user: number; goods: number; sku: number; count: number }>('cart')

export const cartActions = {
  'cart/store': ({ goods_id, sku, goods_num }, { user }) => {
    const found = goods.get(goods_id) ?? refuse('商品已下架')
    const taken = found.skus.find(({ values }) => values.join('|') === sku) ?? refuse('商品规格不存在')
    const line = cart.find(row => row.user === user.id && row.sku === taken.id)
    const count = Number(goods_num)
    if (!Number.isInteger(count) || count < 1) refuse('购买数量需为正整数')
    // What the cart already holds counts too: with stock 5 and 3 in the line, adding 3 is refused.
    if ((line?.count ?? 0) + count > taken.stock) refuse('库存不足')
    if (line) line.count += count
    else cart.add({ user: user.id, goods: found.id, sku: taken.id, count })
    return null
  },
} satisfies Partial<Handlers>
