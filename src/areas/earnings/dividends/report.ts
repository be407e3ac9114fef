import { computed } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onPullDown, onShow } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

/** The dividend summary, the share companies and the first three goods. */
export function useDividendReport() {
  const summary = useRecord(() => request('dividend_stat/home'), { immediate: false, shape: recordWith() })
  const companies = useRecord(() => request('dividend_stat/companyIndex'), { immediate: false })
  const goods = useRecord(() => request('dividend_stat/goodsIndex'), { immediate: false })

  const reload = () => Promise.all([summary, companies, goods].map(record => record.load()))
  onPullDown(reload)
  // The user may be back from a withdrawal, which changes only the summary.
  onShow(() => (summary.data ? summary.load() : reload()))

  const firstGoods = computed(() => goods.data?.data?.slice(0, 3) ?? [])
  return { summary, companies, goods, firstGoods, reload }
}
