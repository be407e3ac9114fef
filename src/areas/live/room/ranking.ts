/*
 * Holds the last ranking the host returned. A refusal leaves that list in place and hands the
 * host's message to the caller, if it listens.
 */
import { shallowRef } from 'vue'
import { coalesce } from '@/common/data/coalesce'
import { request, type Api, type Data, type Id } from '@/config/request'

/** Who has given most. `onRefused` hears the host's words. */
export function useRanking(liveId: () => Id, onRefused?: (msg: string) => unknown) {
  const getTopList = shallowRef<Data<Api['live/getTopList']>>([])
  const getGiftTopList = coalesce(async () => {
    const { code, msg, data } = await request('live/getTopList', { live_id: liveId() }, { isReturn: 1 })
    // A success without data empties the list.
    if (code === 200) getTopList.value = data ?? []
    else onRefused?.(msg)
  })
  return { getTopList, getGiftTopList }
}
