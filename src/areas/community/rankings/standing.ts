/*
 * Ranks the whole community by points, narrowed by keyword, event, range and days. The head is
 * read first because its `event_list` decides whether the applied event may still be sent. The
 * filter's draft passes `check` before it counts, and `getList` turns the applied values into the
 * host's format.
 */
import { computed } from 'vue'
import { useFilter } from '@/common/data/filter'
import { request } from '@/config/request'
import { isOffered, withAll } from '../choices'
import { checkDays, useRanking } from './ranking'

const noFilter = { event: '', least: '', most: '', order: 'amount,desc', start: '', end: '' }

function check(draft: typeof noFilter) {
  const { least, most } = draft
  // Equal bounds pass, and a single bound is enough; the days are checked only once the range is
  // in order.
  return least && most && Number(least) > Number(most) ? '起始积分不得大于结束积分' : checkDays(draft)
}

/** The ranking of the whole community. */
export function useCommunityRanking() {
  const filter = useFilter(noFilter, { check })
  const ranking = useRanking({
    getData: () => request('community_integral/home'),
    getList(page, keyword) {
      const { least, most, order, start, end } = filter.applied
      // With `least` "10" and `most` empty the range is "10,"; with neither it is empty. Days are
      // widened to whole ones, from 00:00:00 to 23:59:59.
      return request('community_integral/top', {
        keyword,
        page,
        order,
        start_at: start && `${start} 00:00:00`,
        end_at: end && `${end} 23:59:59`,
        amount_range: least || most ? `${least},${most}` : '',
        event: event.value,
      })
    },
    of: () => filter.applied,
    waitsForHead: true,
  })

  const events = computed(() => withAll(ranking.head.data?.event_list))
  /** The chosen kind, while the host still has it. */
  const event = computed((): string => (isOffered(events.value, filter.applied.event) ? filter.applied.event : ''))

  const isNarrowed = computed(() => {
    const { least, most, start } = filter.applied
    // `start` stands for both days, since `checkDays` lets neither through alone.
    return !!(event.value || least || most || start)
  })
  return { ranking, filter, events, isNarrowed }
}
