import type { CartLine, CartRecord, CartShop } from './api'

export const isSoldOut = (line: CartLine) => line.stock < 1
export const linesOf = (shops: CartShop[]) => shops.flatMap(shop => shop.child)

/** An empty cart may come without its list. */
export const readCart = (cart: CartRecord | null): CartRecord => ({
  goods_list: (cart?.goods_list || []).map(shop => ({ ...shop, child: shop.child ?? [] })),
  is_vip: cart?.is_vip ? 1 : 0,
  is_finalAddress: cart?.is_finalAddress ?? 1,
})
