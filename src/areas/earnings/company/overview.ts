import { whenever } from '@vueuse/core'
import { ref } from 'vue'
import { useRecord } from '@/common/data/record'
import { request } from '@/config/request'
import { onPullDown } from '@/kit/pages'

const wholeList = { page: 1, page_limit: 1000 }

/** The signed company and the three lists of its overview. The summary is null for a user who has signed none. */
export function useCompanyOverview() {
  const summary = useRecord(
    async () => {
      // The host tells of a missing contract by refusing, with no code of its own for that.
      const { code, msg, data } = await request('company_stat/home')
      return { code: 200, msg, data: code === 200 ? data : null }
    },
    { once: true },
  )
  const options = { once: true, silent: true }
  const listGoods = useRecord(() => request('company_stat/goodsList', wholeList), options)
  const listShop = useRecord(() => request('company_stat/companyList', wholeList), options)
  const list = useRecord(() => request('company_stat/promotionGoodsList', wholeList), options)

  /** The lists show together: one that came later would push down the others. */
  const areListsRead = ref(false)
  whenever(
    () => [listGoods, listShop, list].every(({ data, failed }) => data !== undefined || failed),
    () => (areListsRead.value = true),
    { once: true },
  )

  const reload = () => Promise.all([summary, listGoods, listShop, list].map(record => record.load()))
  onPullDown(reload)
  return { summary, list, listGoods, listShop, areListsRead, reload }
}
