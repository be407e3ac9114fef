import { createEventHook, useTimeoutFn } from '@vueuse/core'
import { computed, reactive, ref, watch } from 'vue'
import { coalesce } from '@/common/data/coalesce'
import { useRecord } from '@/common/data/record'
import { request, type Id } from '@/config/request'
import { readShelf } from '../shelf/read'
import { useChannel } from './channel'
import { useChat } from './chat'
import { useGiftEffects, useGiftStreak } from './giftDisplay'
import type { RoomRole } from './protocol'
import { useRanking } from './ranking'

interface RoomOptions {
  role: RoomRole
  liveId: () => Id
  /** The host has refused the room record, or the ranking. */
  onRecordRefused?: (msg: string) => unknown
  onRankingRefused?: (msg: string) => unknown
}

export type Room = ReturnType<typeof useRoom>

/**
 * What the anchor's pages and the viewer's page share; `<RoomScreen>` draws it. It asks the host for nothing by itself:
 * each page decides when to join and what to read.
 */
export function useRoom({ role, liveId, onRecordRefused, onRankingRefused }: RoomOptions) {
  const channel = useChannel(role)
  /** False: the clean screen, which shows only the picture. */
  const toggleShow = ref(true)

  const record = useRecord(
    async () => {
      const reply = await request('live_new/show', { live_id: liveId() })
      if (reply.code !== 200) onRecordRefused?.(reply.msg)
      return reply
    },
    { once: true, silent: true, immediate: false },
  )
  const notice = ref({ isNotice: false, noticeImg: '' })
  const noticeBoxShow = ref(role === 'viewer')
  watch(
    () => record.data,
    data => data && (notice.value = { isNotice: !!data.notice_switch, noticeImg: data.notice_image ?? '' }),
    { flush: 'sync' },
  )

  const shelf = useRecord(() => readShelf(liveId()), { once: true, silent: true, immediate: false })

  const streak = useGiftStreak()
  const effects = useGiftEffects(() => toggleShow.value)
  channel.onLine('gift', ({ value }) => {
    streak.add(value)
    effects.add(value)
  })

  const heart = createEventHook()
  const nextHeart = useTimeoutFn(() => heart.trigger(), 150, { immediate: false })
  channel.onLine('like', () => nextHeart.isPending.value || nextHeart.start())

  /** The id of the room's latest packet of a kind: 0 if there is none, undefined if the host refuses. */
  async function getLastRedbag(isPk: boolean) {
    const fields = { live_id: liveId(), type: isPk ? 'live_pk' : '' } as const
    const { code, data } = await request('live/getLastRedbag', fields, { isReturn: 1 })
    return code === 200 ? data?.id || 0 : undefined
  }
  /** A packet was announced. `hear` gets what `getLastRedbag` finds. */
  function onPacket(hear: (id: Id | undefined, isPk: boolean) => unknown) {
    const lookUp = (isPk: boolean) => coalesce(async () => hear(await getLastRedbag(isPk), isPk))
    channel.onLine('live_reabag', lookUp(false))
    channel.onLine('live_reabag_pk', lookUp(true))
  }

  return reactive({
    role,
    liveId: computed(liveId),
    ...channel,
    ...useChat(channel),
    ...useRanking(liveId, onRankingRefused),
    toggleShow,
    liveInfo: computed(() => record.data),
    isRecordMissing: computed(() => record.failed && !record.data),
    getLiveInfo: record.load,
    notice,
    noticeBoxShow,
    goods_list: computed(() => shelf.data?.data ?? []),
    getGoods: shelf.load,
    streak,
    effects,
    onHeart: heart.on,
    getLastRedbag,
    onPacket,
    /* The page sets these: where they come from differs. */
    totalCount: 0,
    onlineCount: 0,
    like_count: 0,
    /** The packet behind the floating icon; 0: none. */
    redBagId: 0 as Id,
  })
}
