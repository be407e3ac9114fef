import { createEventHook, useTimeoutFn } from '@vueuse/core'
import { computed, onScopeDispose, reactive, ref, shallowRef, watch } from 'vue'
import { useDelay } from '@/common/app/timers'
import { im } from '@/common/im'
import { moderation } from '@/common/live/signals'
import { payingPages } from '@/common/money/payment'
import { useNotice } from '@/common/navigation/notice'
import { TXIM } from '@/common/tim'
import { modal } from '@/kit/dialogs'
import { onBack, onReturn, ownPage, relaunch, usePage } from '@/kit/pages'
import { isNumber } from '@/kit/shape'
import { storage } from '@/kit/storage'
import type { RoomRecord } from '../api'
import { enterText, leaveText } from '../room/protocol'
import { useRoom } from '../room/room'
import { finishPop } from './ending'
import { useReconnect } from './reconnect'

declare module '@/kit/storage' {
  interface Stored {
    /** When this phone last announced its entry, in any room. */
    enterRoomTime: number
  }
}

const enterLineGapMs = 120_000
const awayLimitMs = 120_000
const ejections = new Map<number, string>([
  [moderation.kicked, '您已被踢出直播间！'],
  [moderation.blackListed, '您已被主播添加黑名单！'],
])

export type Watching = ReturnType<typeof useWatching>

/** A viewer's stay in a room: entering, the main player, and every way of leaving. */
export function useWatching() {
  const page = usePage<'pages/Live/play'>()
  const { liveId = '', source } = page.query
  const room = useRoom({ role: 'viewer', liveId: () => liveId, onRecordRefused })
  const delay = useDelay()
  const notice = useNotice()
  const { id: pageId } = ownPage()!

  /** The first room record. Its addresses and its group hold for the whole stay, also when the anchor starts anew. */
  const entry = shallowRef<RoomRecord>()
  const entered = createEventHook<RoomRecord>()
  const joined = createEventHook()
  const stopped = createEventHook()
  /** The viewer has left, or must leave. */
  const isOut = ref(false)
  /** The stream was lost, and a dialog says that the live has ended. The anchor's return takes that back. */
  const isEndDialogOpen = ref(false)
  const isOver = computed(() => isOut.value || isEndDialogOpen.value)
  const isRestarting = ref(false)

  /* ---- entering ---- */

  watch(
    () => room.liveInfo,
    (record, before) => {
      if (!record) return
      room.isBanmsg = record.is_banmsg === 1
      if (before) return void (room.like_count = record.like_count || 0)
      if (isOver.value) return
      entry.value = record
      room.totalCount = record.view_count || 0
      void entered.trigger(record)
      void enterChatroom(record)
    },
  )

  async function enterChatroom({ chatroom_id, user }: RoomRecord) {
    const hasJoined = await room.enterChatroom(chatroom_id, user.id)
    if (isOut.value) return
    if (!hasJoined) return leaveAfter('进入直播间失败，请重新进入', page.close)
    void joined.trigger()
    const enterTime = Date.now()
    if (enterTime - (storage.get('enterRoomTime', isNumber) ?? 0) <= enterLineGapMs) return
    storage.set('enterRoomTime', enterTime)
    delay(200, () => room.sendChatroomMsg('text', enterText, { isEnter: true, silent: true }))
  }

  // Leaving the room on another phone takes the user out of its chat on this one too.
  im.on('gone', ids => {
    if (!entry.value || isOver.value || !ids.includes(`GROUP${room.room_id}`)) return
    void room.enterChatroom(room.room_id, entry.value.user.id)
  })

  const leaveEnded = () => finishPop(liveId)
  async function onRecordRefused(msg: string) {
    if (!isOver.value) await leaveAfter(msg || '未知错误', source ? () => relaunch('pages/tabBar/index') : leaveEnded)
  }

  void TXIM.getUserState()
  void room.getLiveInfo()

  onReturn(() => isOver.value || room.getLiveInfo())

  /* ---- leaving ---- */

  function stopPlay() {
    if (isOut.value) return
    isOut.value = true
    void stopped.trigger()
  }
  onScopeDispose(stopPlay)

  /** The room hears once that a viewer leaves it, and not at all after the live's end. */
  let owesGoodbye = true
  function leaveRoom() {
    stopPlay()
    if (!owesGoodbye || isEndDialogOpen.value || !room.room_id) return
    owesGoodbye = false
    room.detach()
    void room.sendChatroomMsg('text', leaveText, { silent: true })
    // Not `delay`: the page is gone by then.
    setTimeout(room.exitChatroom, 100)
  }

  /** Stops at once. The notice waits for the room, since the viewer may be paying or writing on a page above it. */
  async function leaveAfter(reason: string, go: () => unknown) {
    stopPlay()
    await notice({ title: '提示', content: reason })
    leaveRoom()
    await go()
  }

  /** Leaves without asking. */
  function leave() {
    leaveRoom()
    return page.close()
  }

  let exitWarning = () => ''
  async function askToExit(question: string) {
    if (await modal(question)) await leave()
  }
  /** True if the viewer is asked first. */
  function keepsViewer() {
    if (isOver.value) return false
    const question = exitWarning()
    if (question) void askToExit(question)
    return !!question
  }
  const closePlay = () => keepsViewer() || leave()
  onBack(() => keepsViewer() || leaveRoom())

  room.onSignal('outroom', ({ flag, rid }) => {
    if (rid !== liveId) return
    const reason = ejections.get(flag)
    if (reason) return isOver.value || leaveAfter(reason, page.close)
    if (flag === moderation.muted || flag === moderation.unmuted) room.isBanmsg = flag === moderation.muted
  })

  /* ---- the live's end ---- */

  function endLive() {
    if (isOver.value) return
    owesGoodbye = false
    return leaveAfter('直播已结束', leaveEnded)
  }
  room.onLine('stop', endLive)

  const { isReconnecting, endIfReachable } = useReconnect(liveId, () => {
    if (isOver.value) return
    void room.getLiveInfo()
    restartPlayer()
  })

  const away = useTimeoutFn(() => endIfReachable(endLive), awayLimitMs, { immediate: false })
  const restart = useTimeoutFn(
    () => {
      isRestarting.value = false
      isEndDialogOpen.value = false
    },
    500,
    { immediate: false },
  )
  room.onLine('liveStatus', ({ value }) => {
    if (value === '1') return away.isPending.value || away.start()
    away.stop()
    restartPlayer()
  })
  function restartPlayer() {
    isRestarting.value = true
    restart.start()
  }

  function endLostStream() {
    if (away.isPending.value || isOver.value) return
    isEndDialogOpen.value = true
    void stopped.trigger()
  }
  /** The player has had no data for long. While the anchor is away, the away timer decides. */
  const onPlayerLost = () =>
    void (away.isPending.value || isOver.value || endIfReachable(endLostStream, { lost: true }))

  /** The players may run. */
  const isPlaying = computed(() => page.shown && !isOver.value && !isRestarting.value)

  return reactive({
    room,
    isOver,
    isPlaying,
    isEndDialogOpen: computed(() => isEndDialogOpen.value && !payingPages.has(pageId)),
    /** What the main player plays; empty while it is stopped. */
    play_url: computed(() => (isPlaying.value && entry.value?.play_url.flv) || ''),
    play_url_m3u8: computed(() => entry.value?.play_url.m3u8 ?? ''),
    onPlayerLost,
    /** The phone has lost its network, and the room waits for it. */
    isReconnecting,
    /** The first room record has arrived. */
    onEntered: entered.on,
    onJoined: joined.on,
    /** The stay ends, or the stream is lost: release the camera and the microphone. */
    onStopped: stopped.on,
    /** What a viewer who goes back or taps the close mark is asked; an empty text lets him go. */
    warnBeforeExit: (warning: () => string) => void (exitWarning = warning),
    closePlay,
  })
}
