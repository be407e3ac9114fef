import { computed, reactive, ref, watch } from 'vue'
import { usePagedList } from '@/common/data/list'
import { request } from '@/config/request'
import { listen } from '@/kit/events'
import { topPage } from '@/kit/pages'
import type { OrderRow } from '../api'
import { isPosted, keyOf, tabTexts } from './rows'

export type OrderTab = ReturnType<typeof useTab>
export type OrderTabs = ReturnType<typeof useOrderTabs>

/** One tab, with its own rows and paging. */
function useTab([name, empty]: readonly [string, string], filter: number) {
  const list = usePagedList<OrderRow>(page => request('order_operate/orderList', { page, status: filter || '' }), {
    immediate: false,
    stopsAtEnd: true,
    key: keyOf,
  })
  return reactive({ name, empty, filter, list })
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
  /** Reads a tab again after an order has changed, and the others when they are next shown. */
  function readAgain(here = current.value) {
    changed(here)
    here.list.refresh() // keeps its place, unlike a reload
  }

  listen('orderList', () => readAgain())
  // A page opened from a row reports a change; that page's query identifies the order.
  function applyChange(changes: Partial<OrderRow>) {
    changed()
    const { order_id, table, is_under } = topPage.value?.query ?? {}
    const isOfGoods = table === 'order_info' || is_under === '1' // a service order may have the same id
    for (const { list } of tabs)
      for (const row of list.rows)
        if (String(row.order_id) === order_id && isPosted(row) === isOfGoods) list.patch(row, changes)
  }
  listen('update_status', status => applyChange({ status: status === true ? 4 : status }))
  listen('refund_status', () => applyChange({ refund_status: 1 }))

  return { tabs, at, changed, readAgain }
}
