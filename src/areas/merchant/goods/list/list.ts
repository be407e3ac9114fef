import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useFilter } from '@/common/data/filter'
import { usePagedList } from '@/common/data/list'
import { useSubmit } from '@/common/data/submit'
import { accepted, request, type Id } from '@/config/request'
import { loading, modal } from '@/kit/dialogs'
import { listen } from '@/kit/events'
import type { ShopId } from '../../api'
import type { GoodsStatus } from '../api'
import type { ListedGoods } from './api'
import { changes, checkBounds, noBounds, orderTime, tabs, type Change } from './choices'

export type GoodsList = ReturnType<typeof useGoodsList>

/** An online shop's goods by status, with their search, order, filter and batches. */
export function useGoodsList(shop_id: ShopId) {
  const status = ref<GoodsStatus>(4)
  const tab = computed(() => tabs.find(one => one.status === status.value)!)
  const keyword = ref('')
  const sort = shallowRef(orderTime[0]!)
  const filter = useFilter(noBounds, { check: checkBounds })

  const list = usePagedList(
    (page, word) => {
      const { priceMin, priceMax, saleMin, saleMax } = filter.applied
      const ranges = { price_range: `${priceMin},${priceMax}`, sales_range: `${saleMin},${saleMax}` }
      const fields = { page, shop_id, status: status.value, keyword: word, order: sort.value.order, ...ranges }
      return request('goods/lst', fields, { isBusiness: 1 })
    },
    { once: true, of: () => filter.applied, word: keyword, key: row => row.g_id },
  )
  const total = ref(0)
  watch(
    () => list.fields,
    fields => (total.value = fields?.total || 0),
  )

  function showTab(shown: GoodsStatus) {
    status.value = shown
    void list.reset()
  }
  listen('goodsEdit', shown => {
    // Under a word or a filter that it doesn't match, the saved goods would seem to be lost.
    keyword.value = ''
    status.value = shown
    filter.apply(noBounds) // begins the list anew
  })

  function sortBy(chosen: typeof sort.value) {
    sort.value = chosen
    void list.reset()
  }

  const isBatch = ref(false)
  const selectedIds = reactive(new Set<Id>())
  watch(
    () => list.loaded,
    () => selectedIds.clear(),
  )
  const selected = computed(() => list.rows.filter(row => selectedIds.has(row.g_id)))
  const isAllSelected = computed(() => selected.value.length === list.rows.length)
  const toggle = ({ g_id }: ListedGoods) => void (selectedIds.delete(g_id) || selectedIds.add(g_id))
  function toggleAll() {
    if (isAllSelected.value) selectedIds.clear()
    else for (const { g_id } of list.rows) selectedIds.add(g_id)
  }

  /** The row that the "更多" sheet acts on. */
  const moreFor = shallowRef<ListedGoods>()

  /** Changes one row, or without one all that are selected. */
  const { submit: change } = useSubmit(
    async (kind: Change, row?: ListedGoods) => {
      const { action, question } = changes[kind]
      const chosen = row ? [row] : selected.value
      const ids = chosen.map(({ g_id }) => g_id)
      if (!(await modal({ title: '提示', content: question, subject: row?.g_title }))) return
      moreFor.value = undefined
      const options = { isBusiness: 1, isReturn: 1, json: true } as const
      await accepted(request(action, { shop_id, ids }, options).finally(loading()))
      if (!row) return list.reload()
      total.value--
      list.drop(row)
    },
    { reread: list, rereadsRefused: false },
  )

  const batch = { isBatch, selectedIds, selected, isAllSelected, toggle, toggleAll }
  return reactive({ tab, keyword, sort, filter, list, total, showTab, sortBy, moreFor, change, ...batch })
}
