import { computed, watch } from 'vue'
import { useFilter } from '@/common/data/filter'
import { request } from '@/config/request'
import { isOffered, withAll } from '../choices'
import { checkDays, useRanking } from './ranking'

const noFilter = { event: '', least: '', most: '', order: 'amount,desc', start: '', end: '' }

function check(draft: typeof noFilter) {
  const { least, most } = draft
  return least && most && Number(least) > Number(most) ? '起始积分不得大于结束积分' : checkDays(draft)
}

/** The ranking of the whole community. */
export function useCommunityRanking() {
  const filter = useFilter(noFilter, { check, onApply: (): unknown => ranking.list.reset() })
  const ranking = useRanking({
    getData: () => request('community_integral/home'),
    getList(page, keyword) {
      const { event, least, most, order, start, end } = filter.applied
      return request('community_integral/top', {
        keyword,
        page,
        order,
        start_at: start && `${start} 00:00:00`,
        end_at: end && `${end} 23:59:59`,
        amount_range: least || most ? `${least},${most}` : '',
        event,
      })
    },
    waitsForHead: true,
  })

  const events = computed(() => withAll(ranking.head.data?.event_list))
  // Synchronous, so that the page 1 that follows the head goes out without a kind that is gone.
  watch(events, offered => isOffered(offered, filter.applied.event) || filter.set({ event: '' }), { flush: 'sync' })

  const isNarrowed = computed(() => {
    const { event, least, most, start } = filter.applied
    return !!(event || least || most || start)
  })
  return { ranking, filter, events, isNarrowed }
}
