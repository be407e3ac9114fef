import { useIntervalFn } from '@vueuse/core'
import { onScopeDispose } from 'vue'
import { useDelay } from '@/common/app/timers'
import { request } from '@/config/request'
import { isRepeatedTap } from '@/kit/doubleTap'
import type { Room } from '../room/room'

/** Counts a viewer's likes and reports them in batches. Returns the handler of a tap. */
export function useLikes(room: Room) {
  const delay = useDelay()
  let likeCountTemp = 0
  let isLocked = false

  function updateLikeCount() {
    const count = likeCountTemp
    likeCountTemp = 0
    // Likes aren't worth a login page, least of all over the page that follows the room.
    if (room.isSameUser()) void request('live_new/like', { live_id: room.liveId, count }, { isReturn: 1, isLogin: 2 })
  }
  useIntervalFn(() => likeCountTemp && updateLikeCount(), 5000)
  onScopeDispose(updateLikeCount)

  return function toggleLikeLive() {
    if (isLocked || isRepeatedTap()) return
    isLocked = true
    likeCountTemp++
    delay(150, () => {
      isLocked = false
      void room.sendChatroomMsg('like', 1)
    })
  }
}
