import type { CartLine, CartRecord, CartShop } from './api'

export const isSoldOut = (line: CartLine) => line.stock < 1
export const linesOf = (shops: CartShop[]) => shops.flatMap(shop => shop.child)

/** Quantities may come as texts, with which "2" plus one would be "21". */
export const readLines = (lines: CartLine[] | undefined) =>
  (lines ?? []).map(line => ({ ...line, goods_num: Number(line.goods_num), stock: Number(line.stock) }))

/** An empty cart may come without its list. */
export const readCart = (cart: CartRecord | null): CartRecord => ({
  goods_list: (cart?.goods_list || []).map(shop => ({ ...shop, child: readLines(shop.child) })),
  is_vip: Number(cart?.is_vip) ? 1 : 0,
  is_finalAddress: cart?.is_finalAddress ?? 1,
})
