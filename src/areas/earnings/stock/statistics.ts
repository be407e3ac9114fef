/*
 * Holds a stock page's choices and derives the request's filter from them, so that another period
 * or goods loads the summary again. The direction stays out of the filter: it only picks which
 * lists of the loaded reply are shown.
 */
import { computed, reactive, ref, shallowReactive, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { periodAt, periodFields } from '@/common/period'
import { request, type Id } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'
import type { Direction, StockFilter } from './api'

/** The choices of the stock page and the figures for them. */
export function useStockStatistics() {
  const periodTab = ref(0)
  /** Each tab keeps its own period. */
  const periods = shallowReactive([periodAt('month'), periodAt('year')])
  // Writing replaces the current tab's slot, which the shallow array notices. With tab 1 the
  // year's period changes and the month's stays.
  const period = computed({
    get: () => periods[periodTab.value]!,
    set: chosen => (periods[periodTab.value] = chosen),
  })
  const goodsId = ref<Id>('')
  const filter = computed((): StockFilter => ({ goods_id: goodsId.value, ...periodFields(period.value, 'stock') }))

  const stockInfo = useRecord(() => request('goods_stock_stat/home', filter.value), { shape: recordWith() })
  watch(filter, stockInfo.load)
  onPullDown(stockInfo.load)

  const direction = ref<Direction>('in')
  const kinds = computed(() => stockInfo.data?.[`${direction.value}_stat`] ?? [])
  const types = computed(() => stockInfo.data?.[`${direction.value}_types`] ?? [])

  return reactive({ periodTab, period, goodsId, filter, stockInfo, direction, kinds, types })
}
