import { request } from '@/config/request'
import type { ShopId } from '../api'
import { withShopId } from '../current'

/** A shop's addresses; without an id, those of the current one. */
export const readAddresses = (shopId?: ShopId) =>
  withShopId(shopId, shop_id => request('shop_address/shopList', { shop_id }, { isBusiness: 1, isReturn: 1 }))
