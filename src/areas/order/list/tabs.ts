import { computed, reactive, ref, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { request } from '@/config/request'
import { listen } from '@/kit/events'
import { topPage } from '@/kit/pages'
import type { OrderRow } from '../api'
import { tabTexts } from './rows'

export type OrderTab = ReturnType<typeof useTab>

/** One tab with rows and paging of its own. */
function useTab([name, empty]: readonly [string, string], filter: number) {
  const list = usePagedList(page => request('order_operate/orderList', { page, status: filter || '' }), {
    immediate: false,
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
    change(id: number, changes: Partial<OrderRow>) {
      list.rows = list.rows.map(row => (row.order_id === id ? { ...row, ...changes } : row))
    },
  })
  return tab
}

/** The buyer's orders, tab by tab. */
export function useOrderTabs(first: number) {
  const tabs = tabTexts.map(useTab)
  const at = ref(tabs[first] ? first : 0)
  const current = computed(() => tabs[at.value]!)

  /** They are read when the user comes to them. */
  const unread = new Set(tabs)
  watch(current, tab => unread.delete(tab) && tab.list.reload(), { immediate: true })
  /** An order has changed: what the other tabs show may no longer be true. */
  function changed(here = current.value) {
    for (const tab of tabs) if (tab !== here) unread.add(tab)
  }

  listen('orderList', () => {
    changed()
    return current.value.refresh()
  })
  // A page that a row opened tells what became of the order; its address says of which.
  function told(changes: Partial<OrderRow>) {
    changed()
    for (const tab of tabs) tab.change(Number(topPage.value?.query.order_id), changes)
  }
  listen('update_status', status => told({ status: status === true ? 4 : status }))
  listen('refund_status', () => told({ refund_status: 1 }))

  return { tabs, at, changed }
}
