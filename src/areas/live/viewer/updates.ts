import { reactive, ref } from 'vue'
import { coalesce } from '@/common/data/coalesce'
import type { Room } from '../room/room'

/** Keeps what a viewer sees of the room up to date: counts, notice, shelf, ranking and the anchor's pause. */
export function useRoomUpdates(room: Room) {
  const isPaused = ref(false)
  /** The anchor is presenting group-buy goods, which hides the card of the explained goods. */
  const ypjzTalk = ref(false)

  room.onLine('count', ({ value }) => Object.assign(room, value))
  room.onLine('likeCount', ({ value }) => (room.like_count = value))
  room.onLine('liveNotice', ({ value }) => (room.notice = value))
  room.onLine('state', ({ value }) => (isPaused.value = value !== 'resume'))
  room.onLine('gift', room.getGiftTopList)
  room.onLine('share', coalesce(room.getLiveInfo))
  room.onLine('goods', ({ value }) => {
    if (value === 'ypjzShow' || value === 'ypjzHide') ypjzTalk.value = value === 'ypjzShow'
    void room.getGoods()
    void room.getLiveInfo()
  })
  void room.getGoods()
  void room.getGiftTopList()

  return reactive({ isPaused, ypjzTalk })
}
