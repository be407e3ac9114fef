import { until, useDocumentVisibility } from '@vueuse/core'
import { reactive, ref } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { useLeave } from '@/common/navigation/leave'
import { useNotice } from '@/common/navigation/notice'
import { comesOnTop, useOnTop } from '@/common/navigation/onTop'
import { TXIM } from '@/common/tim'
import { accepted, request, Unanswered, type Id } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, toast } from '@/kit/dialogs'
import { useKeepAwake } from '@/kit/awake'
import { onBack, onReturn, usePage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { leaveText } from '../room/protocol'
import { useRoomPusher } from '../room/pusher'
import { useRoom } from '../room/room'
import type { LiveSource } from './api'
import { useCounters } from './counters'
import { useNetworkWarning } from './network'
import { usePrivateChat } from './privateChat'
import { useReminder } from './reminder'
import { giveUpLive, useSetup } from './setup'

export type Broadcast = ReturnType<typeof useBroadcast>

/** What the host answers about a live that it doesn't count as running. */
const notLiveText = '直播间还未开播'

interface BroadcastOptions {
  source: LiveSource
  /** The live is stopping, for whatever reason. */
  onStop?(): void
}

/** A live from its anchor's side: going on the air, pausing, and every way in which it ends. */
export function useBroadcast({ source, onStop }: BroadcastOptions) {
  const page = usePage()
  const isOnTop = useOnTop()
  const { leave } = useLeave()
  const notice = useNotice()
  const isStart = ref(false)
  const history_id = ref<Id>(0)
  /** The live has ended, so going back needs no question. */
  let isBackPress = false
  /** How often the host hasn't confirmed the end of a live whose push has stopped. */
  let failedEnds = 0

  const setup = useSetup(source, () => room.getGoods())
  const room = useRoom({ role: 'anchor', liveId: () => setup.roomInfo?.live_id ?? '', onRankingRefused: restartAtHost })
  const privateChat = usePrivateChat(room)
  const counters = useCounters(room, { sendsLikes: source === 'camera' })
  const pusher = useRoomPusher({
    onLost: () => endWithNotice('直播已断开，请重新开播'),
    // The players have given up meanwhile, as during a phone call. This line starts them again.
    onResumed: () => announce(),
    // The console falls back to its camera; the screen page has nothing left to show.
    onScreenEnded: () => source === 'screen' && isStart.value && endConfirm(),
  })
  const isConnected = useNetworkWarning()
  const visibility = useDocumentVisibility()
  useKeepAwake()
  void TXIM.getUserState()

  /* ---- starting ---- */

  /** `prepare` runs the page's checks and opens its camera or screen. */
  const { submit: startPush } = useSubmit(
    async (prepare: () => Promise<boolean>) => {
      if (isStart.value || (failedEnds && !(await setup.getLiveDetails()))) return
      failedEnds = 0
      if (!(await prepare()) || page.isClosed) return
      try {
        await goLive().finally(loading())
      } finally {
        if (!isStart.value) void pusher.stopScreen()
      }
    },
    // The host may have started the live: its start record then offers to end it.
    { onLost: setup.getLiveDetails },
  )

  async function goLive() {
    await setup.repeatScope()
    const data = await accepted(request('live_new/start'))
    // Nobody goes on the air under a page, such as that of a push that was tapped meanwhile.
    if (!isOnTop()) return giveUpLive()
    if (!(await pusher.start(data.push_url))) {
      giveUpLive()
      if (!page.isClosed) toast('发生未知错误，请联系客服解决')
      return
    }
    history_id.value = data.history_id
    isStart.value = true
    isBackPress = false
    void enterChatroom(data.chatroom_id)
    void room.getLiveInfo()
    void room.getGiftTopList()
    void privateChat.getChatList()
    counters.topListInterval.resume()
  }

  async function enterChatroom(chatroomId: Id) {
    const hasJoined = await room.enterChatroom(chatroomId, session.user!.id)
    if (!isStart.value || page.isClosed) return
    if (!hasJoined) return endConfirm({ isFailedStart: true })
    announce()
    counters.startCounts()
  }

  const announce = () => void room.sendChatroomMsg('liveStatus', '3', { silent: true })

  /** The host no longer counts the live as started, although it is on the air. */
  async function restartAtHost(refusal: string) {
    if (refusal !== notLiveText || !isStart.value || page.isClosed) return
    counters.topListInterval.pause()
    await setup.repeatScope()
    if ((await request('live_new/start')).code !== 200) return
    if (isStart.value && !page.isClosed) counters.topListInterval.resume()
    else giveUpLive()
  }

  /* ---- running ---- */

  function toogeleState() {
    pusher.state.isPaused = !pusher.state.isPaused
    void room.sendChatroomMsg('state', pusher.state.isPaused ? 'pause' : 'resume')
  }

  useReminder(isStart, pusher)
  room.onPacket(id => (room.redBagId = id ?? room.redBagId))
  onReturn(() => isStart.value && room.getLiveInfo())

  /* ---- ending ---- */

  function stopPush() {
    isBackPress = true
    onStop?.()
    pusher.stop()
    counters.stop()
    isStart.value = false
    room.notice = { isNotice: false, noticeImg: '' }
    history_id.value = 0
  }

  function exitChatroom() {
    void room.sendChatroomMsg('text', leaveText, { silent: true })
    void room.sendChatroomMsg('stop', 'stop', { silent: true })
  }

  async function closeWithNotice(content: string) {
    await notice({ title: '提示', content })
    await page.close()
  }
  /** For an end that the anchor didn't choose here. The host isn't told. */
  async function endWithNotice(content: string) {
    if (!isStart.value) return
    stopPush()
    // The notice waits behind the page that she is on, such as her orders: she would go on talking to nobody.
    if (!isOnTop())
      void until(visibility)
        .toBe('visible')
        .then(() => toast(content, { ms: 4000 }))
    await closeWithNotice(content)
  }
  /** The anchor has ended the live on another phone. */
  function endConfirm2() {
    if (isStart.value) exitChatroom()
    void endWithNotice('直播已结束')
  }
  room.onSignal('closeLive', endConfirm2)

  const askWhetherToLeave = () => modal('你确定退出直播间吗？')
  /** The close mark tries again. Where that fails too, it must still lead out: an iPhone has no back key. */
  async function onEndFailed() {
    if (++failedEnds > 1 && (await askWhetherToLeave())) await page.close()
  }
  /** The console is back in its set-up. */
  async function showCamera() {
    if (source === 'camera' && (await comesOnTop(page)) && !isStart.value) await pusher.startPreview()
  }
  function onEndUnanswered() {
    // The push has stopped either way: the audience needn't wait for its players to give up.
    exitChatroom()
    return onEndFailed()
  }

  const { submit: endConfirm } = useSubmit(
    async ({ isFailedStart }: { isFailedStart?: boolean } = {}) => {
      const wasLive = isStart.value
      stopPush()
      if (!wasLive && !failedEnds) return page.close()
      const { code, msg, data } = await request('live_new/end', {}, { isReturn: 1 })
        .finally(loading())
        .catch(async error => {
          if (error instanceof Unanswered && error.unsent) await onEndUnanswered() // offline, which `onLost` leaves out
          throw error
        })
      // The first try has ended it, although its answer was lost.
      if (failedEnds && msg === notLiveText) {
        exitChatroom()
        return page.close()
      }
      if (code !== 200) {
        toast(msg)
        void showCamera()
        return onEndFailed()
      }
      if (isFailedStart) return closeWithNotice('开播失败，请重新开播')
      exitChatroom()
      storage.set('liveFinishCover', setup.live_cover_url)
      storage.set('liveFinish', data.settle_info)
      await leave('pages/Live/close')
    },
    { onLost: onEndUnanswered },
  )

  async function askToExit() {
    if (isBackPress || (await askWhetherToLeave())) await endConfirm()
  }
  onBack(() => {
    if (!isBackPress) void askToExit()
    return !isBackPress
  })
  page.guard(() => isStart.value && !!session.user)

  return reactive({
    setup,
    room,
    privateChat,
    pusher,
    isConnected,
    isStart,
    history_id,
    startPush,
    toogeleState,
    askToExit,
  })
}
