import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { periodAt, periodFields } from '@/common/period'
import { request } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import type { Id } from '../api'
import type { Direction, StockFilter } from './api'

/** The choices of the stock page and the figures for them. */
export function useStockStatistics() {
  const periodKind = ref<'month' | 'year'>('month')
  /** Each tab keeps its own period. */
  const periods = { month: shallowRef(periodAt('month')), year: shallowRef(periodAt('year')) }
  const period = computed({
    get: () => periods[periodKind.value].value,
    set: chosen => (periods[periodKind.value].value = chosen),
  })
  const goodsId = ref<Id>('')
  const filter = computed((): StockFilter => ({ goods_id: goodsId.value, ...periodFields(period.value, 'stock') }))

  const stockInfo = useRecord(() => request('goods_stock_stat/home', filter.value))
  watch(filter, stockInfo.load)
  onPullDown(stockInfo.load)

  const direction = ref<Direction>('in')
  const kinds = computed(() => stockInfo.data?.[`${direction.value}_stat`] ?? [])
  const types = computed(() => stockInfo.data?.[`${direction.value}_types`] ?? [])

  return reactive({ periodKind, period, goodsId, filter, stockInfo, direction, kinds, types })
}
