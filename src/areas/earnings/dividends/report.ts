/*
 * Loads three separate replies for one page and lets a pull-down load all of them again. `reload`
 * settles once the three loads have, and fails as soon as one of them does.
 */
import { computed } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

/** The dividend summary, the share companies and the first three goods. */
export function useDividendReport() {
  const summary = useRecord(() => request('dividend_stat/home'), { shape: recordWith() })
  const companies = useRecord(() => request('dividend_stat/companyIndex'), { once: true })
  const goods = useRecord(() => request('dividend_stat/goodsIndex'), { once: true })

  const reload = () => Promise.all([summary, companies, goods].map(record => record.load()))
  onPullDown(reload)

  // Empty until the goods have arrived, and shorter than three when the host sends fewer.
  const firstGoods = computed(() => goods.data?.data?.slice(0, 3) ?? [])
  return { summary, companies, goods, firstGoods, reload }
}
