import { useIntervalFn } from '@vueuse/core'
import { watch } from 'vue'
import { request } from '@/config/request'
import type { Room } from '../room/room'

/**
 * The figures that an anchor's page keeps current while it is live. The console reads the like total and sends it to
 * the room; the screen page only counts the likes that it hears.
 */
export function useCounters(room: Room, { sendsLikes }: { sendsLikes: boolean }) {
  async function updateCount() {
    const { code, data } = await request('live_new/view', { live_id: room.liveId }, { isReturn: 1 })
    if (code !== 200 || !countInter.isActive.value) return
    const figures = { totalCount: data.view_count, onlineCount: data.online_count }
    Object.assign(room, figures)
    await room.sendChatroomMsg('count', figures, { silent: true })
  }

  async function updateLikeCount() {
    const { code, data } = await request('live_new/show', { live_id: room.liveId }, { isReturn: 1 })
    if (code !== 200 || !likeInterval.isActive.value) return
    room.like_count = data.like_count
    await room.sendChatroomMsg('likeCount', data.like_count, { silent: true })
  }

  const countInter = useIntervalFn(updateCount, 5000, { immediate: false })
  const likeInterval = useIntervalFn(updateLikeCount, 2000, { immediate: false })
  const topListInterval = useIntervalFn(room.getGiftTopList, 5000, { immediate: false })

  watch(
    () => room.liveInfo,
    record => (room.like_count = record?.like_count || 0),
  )
  if (!sendsLikes) room.onLine('like', () => room.like_count++)

  return {
    topListInterval,
    /** For when the room has been joined. */
    startCounts() {
      countInter.resume()
      if (sendsLikes) likeInterval.resume()
      void updateCount()
    },
    stop() {
      for (const timer of [countInter, likeInterval, topListInterval]) timer.pause()
      Object.assign(room, { totalCount: 0, onlineCount: 0, getTopList: [] })
    },
  }
}
