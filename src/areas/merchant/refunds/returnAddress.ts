import { ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { withShopId } from '../current'

/** The shop's addresses for returned goods, and the one that the merchant chooses. */
export function useReturnAddress(shopId?: string) {
  const addressList = useRecord(
    () => withShopId(shopId, shop_id => request('shop_address/shopList', { shop_id }, { isBusiness: 1, isReturn: 1 })),
    { once: true, silent: true, shape: Array.isArray },
  )
  const shop_address_id = ref<number>()
  // A reload leaves the choice as it is: the buyer would be told another address.
  watch(
    () => addressList.data,
    rows => rows?.some(({ id }) => id === shop_address_id.value) || (shop_address_id.value = rows?.[0]?.id),
  )
  return { addressList, shop_address_id }
}
