import { shallowRef, type WatchSource } from 'vue'
import { usePagedList, type ListOptions, type ListReply } from '@/common/data/list'
import { periodAt, periodFields, type Period, type PeriodFields, type PickerFormat } from '@/common/period'

interface MoneyLogOptions<Row> extends ListOptions<Row> {
  /** Left out: the current month. */
  start?: Period
  /** How the period is written for the host. Give `<MoneyLog>` the same. */
  format?: PickerFormat
  /** What the rows depend on besides the period. */
  of?: WatchSource[]
}

/** A paged list that starts over when its period changes. Render it with `<MoneyLog v-model:period :list>`. */
export function useMoneyLog<Row, Fields = unknown>(
  ask: (fields: PeriodFields & { page: number }, word: string) => Promise<ListReply<Row, Fields>>,
  { start = periodAt('month'), format, of = [], ...options }: MoneyLogOptions<NoInfer<Row>> = {},
) {
  const period = shallowRef(start)
  // Only a month that comes from the month picker goes out with its leading zero.
  const fields = () => periodFields(period.value, format === 'month' && period.value === start ? 'filter' : format)
  const list = usePagedList<Row, Fields>((page, word) => ask({ page, ...fields() }, word), {
    ...options,
    of: [period, ...of],
  })
  return { list, period }
}
