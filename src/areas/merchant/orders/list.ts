import { computed, ref, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { listen } from '@/kit/events'
import { withShop } from '../current'
import { announceUpToDate } from '../paging'

/** The current shop's orders under one tab at a time. */
export function useShopOrders(firstTab: number) {
  const tabCurrentIndex = ref(firstTab)
  const list = usePagedList(
    page =>
      withShop(({ id, kind: { orders } }) =>
        orders.readPage({ shop_id: id, page, status: orders.tabs[tabCurrentIndex.value]![1] }),
      ),
    { clearFirst: true, silent: true },
  )
  announceUpToDate(list)
  watch(tabCurrentIndex, list.reset)
  listen('getOrderList', list.reload)
  listen('closeOrder', ({ iscloseOrder }) => iscloseOrder && list.reload())

  /** The number of orders under the current tab, once its first page is there. */
  const badges = computed(() => {
    const total = list.fields?.total
    return total !== undefined && total > 99 ? '99+' : total
  })
  return { tabCurrentIndex, list, badges }
}
