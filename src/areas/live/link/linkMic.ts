import { computed, onScopeDispose, reactive, toRefs } from 'vue'
import type { LivePusher } from '@/kit/live/usePusher'
import type { Room } from '../room/room'
import { useAsking } from './asking'
import { useOnAir, type LinkRole } from './onAir'
import { useRequests } from './requests'
import { createLinkState } from './state'

export type LinkMic = ReturnType<typeof useLinkMic>

/** The link-mic's hand-shake, for both roles. Only who was asked may answer, and only the partner may end or switch. */
export function useLinkMic(room: Room, pusher: LivePusher, role: LinkRole) {
  const link = createLinkState(room)
  const { state, reset } = link
  const onAir = useOnAir(link, role, pusher)
  const asking = useAsking(link, onAir, role)
  const others = useRequests(link, onAir, asking, role)

  room.onSignal('inviteLm', received => {
    const { sender, flag, lmid } = received
    const isPartner = sender.account === state.lianmUser?.account
    if (flag === 'inviteVideo' || flag === 'inviteVoice') others.onRequest(received)
    else if (flag === 'cancelLm') others.onWithdrawal(received)
    else if (flag === 'agreeLm' && lmid) asking.onAgreed(received)
    else if (flag === 'refuseLm') asking.onRefused(received)
    else if (flag === 'closeLm') {
      others.drop(one => one.account === sender.account)
      if (isPartner && state.lmid) onAir.unlink()
    } else if ((flag === 'switchVoice' || flag === 'switchVideo') && isPartner && state.phase === 'linked') {
      state.lianmWay = flag === 'switchVoice' ? 'inviteVoice' : 'inviteVideo'
      role.onMediaChanged?.()
    }
  })

  /** Ends whatever runs, because the live is over or the page closes. */
  function abort() {
    if (!room.isSameUser()) {
      others.drop(() => true)
      pusher.stop()
      return reset()
    }
    others.refuseAll()
    if (state.phase === 'asking' || state.lmid) asking.cancelLianm()
    else if (state.phase === 'joining') reset()
  }
  onScopeDispose(abort)

  return reactive({
    ...toRefs(state),
    isLianm: computed(() => state.phase === 'linked' || state.phase === 'ending'),
    requests: others.requests,
    applyLianm: asking.applyLianm,
    cancelLianm: asking.cancelLianm,
    agreeLianm: others.agreeLianm,
    refuseLianm: others.refuseLianm,
    switchVideo: onAir.switchVideo,
    switchMicrophone: () => void (pusher.state.isMute = !pusher.state.isMute),
    closeLianm: onAir.closeLianm,
    endLm: onAir.endLm,
    hangUp: onAir.hangUp,
    fail: onAir.fail,
    abort,
  })
}
