import { shallowRef } from 'vue'
import { request, type Api, type Data } from '@/config/request'
import type { Id } from '../api'

/** Who has given most. `onRefused` hears the host's words. */
export function useRanking(liveId: () => Id, onRefused?: (msg: string) => unknown) {
  const getTopList = shallowRef<Data<Api['live/getTopList']>>([])
  let isReading = false
  let isStale = false

  /** However many calls come during a read, one more read follows it. */
  async function getGiftTopList() {
    isStale = isReading
    if (isReading) return
    isReading = true
    try {
      const { code, msg, data } = await request('live/getTopList', { live_id: liveId() }, { isReturn: 1 })
      if (code === 200) getTopList.value = data ?? []
      else onRefused?.(msg)
    } finally {
      isReading = false
      if (isStale) void getGiftTopList()
    }
  }
  return { getTopList, getGiftTopList }
}
