import { computed, ref } from 'vue'
import { usePagedList } from '@/common/data/list'
import { useOpening } from '@/common/data/submit'
import { cappedCount } from '@/common/format/numbers'
import { toast } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import { withShop } from '../current'
import { announceUpToDate } from '../paging'
import { shipped, type OrderSummary } from './kinds'
import { awaitsShipping, readOrderToShip, useOpenShipping } from './shipping'

/** The current shop's orders under one tab at a time. */
export function useShopOrders(firstTab: number) {
  const tabCurrentIndex = ref(firstTab)
  const list = usePagedList(
    page =>
      withShop(({ id, kind: { orders } }) =>
        orders.readPage({ shop_id: id, page, status: Object.values(orders.tabs)[tabCurrentIndex.value]! }),
      ),
    { of: tabCurrentIndex, clearFirst: true, silent: true, stopsAtEnd: true },
  )
  announceUpToDate(list)
  // On a slow line, the card would offer to ship the order again until the list has been read.
  listen('orderShipped', id => {
    const order = list.rows.find(row => String(row.id) === String(id))
    if (order) list.patch(order, shipped)
  })

  /** The number of orders under the current tab, once its first page is there. */
  const badges = computed(() => {
    const total = list.fields?.total
    return total && cappedCount(total)
  })

  const openShipping = useOpenShipping()
  /** The order that is being read for its shipping form. */
  const preparing = ref<OrderSummary['id']>()
  const { submit: ship } = useOpening(async ({ id }: OrderSummary) => {
    preparing.value = id
    const current = await readOrderToShip(id).finally(() => (preparing.value = undefined))
    if (awaitsShipping(current)) return openShipping(current)
    // The card is outdated: a colleague has shipped the order, or it was refunded.
    list.refresh()
    toast(current.status_text)
  })
  return { tabCurrentIndex, list, badges, ship, preparing }
}
