import { isText, isTextOrNumber, listOf, oneOf, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

const purchaseShape = recordWith({
  source: isText,
  buy_type: oneOf('now', 'cart'),
  goods_arr: listOf(recordWith({ goods_id: isTextOrNumber, count: isTextOrNumber })),
  ordered: optional(isTextOrNumber),
})

/** What a goods page or the cart last handed to the checkout. */
export const storedPurchase = () => storage.get('orderGoodsArr', purchaseShape)
