import { computed, ref, watch } from 'vue'
import { useFilter } from '@/common/data/filter'
import { periodFields, periodLabel } from '@/common/period'
import { request, type Id } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import { listOf, recordWith } from '@/kit/shape'
import { useKeyedRecord } from '../keyedRecord'

interface MonthOrYear {
  /** Empty: all time. */
  type: '' | 'month' | 'year'
  year: number
  month: number
}
export type PeriodFilter = ReturnType<typeof useGoodsPerformance>['filter']

/** A member's totals for each goods, by period and goods name. */
export function useGoodsPerformance(user_id: Id) {
  const keyword = ref('')
  const now = new Date()
  const allTime: MonthOrYear = { type: '', year: now.getFullYear(), month: now.getMonth() + 1 }
  const filter = useFilter(allTime)

  const rows = useKeyedRecord(
    allTime,
    async ({ type, year, month }) => {
      const time_value = type && periodFields({ type, year, month }).date_value
      const fields = { user_id, time_type: type, time_value, keyword: keyword.value }
      const { data, ...reply } = await request('share_stat/pfmStatIndex', fields)
      return { ...reply, data: Array.isArray(data) ? data : data?.data }
    },
    { shape: listOf(recordWith()) },
  )
  const reload = () => rows.choose(filter.applied)
  onPullDown(reload)
  // After a failure the filter goes back to the period of the rows.
  watch(
    () => rows.key,
    period => filter.apply(period),
  )

  const label = computed(() => {
    const { type, year, month } = rows.key
    return type ? periodLabel({ type, year, month }) : '全部时间'
  })
  return { keyword, filter, rows, label, reload }
}
