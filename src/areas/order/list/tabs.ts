import { computed, reactive, ref, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { request } from '@/config/request'
import { listen } from '@/kit/events'
import { topPage } from '@/kit/pages'
import type { OrderRow } from '../api'
import { tabTexts } from './rows'

export type OrderTab = ReturnType<typeof useTab>

/** One tab, with its own rows and paging. */
function useTab([name, empty]: readonly [string, string], filter: number) {
  const list = usePagedList(page => request('order_operate/orderList', { page, status: filter || '' }), {
    immediate: false,
    stopsAtEnd: true,
    key: row => row.order_id,
  })
  const tab = reactive({
    name,
    empty,
    filter,
    list,
    refreshing: false,
    async refresh() {
      tab.refreshing = true
      await list.reload()
      tab.refreshing = false
    },
    change: (order_id: number, changes: Partial<OrderRow>) => list.patch({ order_id } as OrderRow, changes),
  })
  return tab
}

/** The buyer's orders, tab by tab. */
export function useOrderTabs(first: number) {
  const tabs = tabTexts.map(useTab)
  const at = ref(tabs[first] ? first : 0)
  const current = computed(() => tabs[at.value]!)

  /** Tabs to load when the user next switches to them. */
  const staleTabs = new Set(tabs)
  watch(current, tab => staleTabs.delete(tab) && (tab.list.rows.length ? tab.list.refresh() : tab.list.reload()), {
    immediate: true,
  })
  /** Marks the other tabs as stale after an order has changed. */
  function changed(here = current.value) {
    for (const tab of tabs) if (tab !== here) staleTabs.add(tab)
  }

  listen('orderList', () => {
    changed()
    current.value.list.refresh() // keeps its place, unlike a reload
  })
  // A page opened from a row reports a change; that page's query identifies the order.
  function applyChange(changes: Partial<OrderRow>) {
    changed()
    for (const tab of tabs) tab.change(Number(topPage.value?.query.order_id), changes)
  }
  listen('update_status', status => applyChange({ status: status === true ? 4 : status }))
  listen('refund_status', () => applyChange({ refund_status: 1 }))

  return { tabs, at, changed }
}
