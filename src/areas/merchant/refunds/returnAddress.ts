import { ref, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { readAddresses } from '../addresses/read'

/** The shop's addresses for returned goods, and the one that the merchant chooses. */
export function useReturnAddress(shopId?: string) {
  const addressList = useRecord(() => readAddresses(shopId), { once: true, silent: true, shape: Array.isArray })
  const shop_address_id = ref<number>()
  // A reload leaves the choice as it is: the buyer would be told another address.
  watch(
    () => addressList.data,
    rows => {
      if (!rows?.some(({ id }) => id === shop_address_id.value)) shop_address_id.value = rows?.[0]?.id
    },
  )
  return { addressList, shop_address_id }
}
