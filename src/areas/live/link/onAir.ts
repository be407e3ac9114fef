import { useDelay } from '@/common/app/timers'
import { useSubmit } from '@/common/data/submit'
import type { Id } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
import type { LivePusher } from '@/kit/live/usePusher'
import type { LinkRequest, LinkState } from './state'

/** What an anchor and a viewer do differently. */
export interface LinkRole {
  /** Asks for what going on the air needs. */
  prepare?(): Promise<boolean>
  /** Starts the own push; an anchor's runs already. */
  goOnAir?(pushUrl: string, isVideo: boolean): Promise<boolean>
  /** The link stands. `playUrl` is the partner's stream for this page, `roomUrl` for the audience. */
  onLinked?(streams: { playUrl: string; roomUrl: string }): void
  onMediaChanged?(): void
  /** The link has ended, or the own push is no longer wanted. */
  goOffAir(partner: LinkRequest): void
}

export type OnAir = ReturnType<typeof useOnAir>

/** A link-mic from the agreement to its end. */
export function useOnAir(
  { isViewer, state, reset, signal, sendClose, closeAtHost }: LinkState,
  role: LinkRole,
  pusher: LivePusher,
) {
  const delay = useDelay()

  function link(lmid: Id, streams: { playUrl: string; roomUrl: string }) {
    const lianmWay = isViewer ? 'inviteVideo' : state.lianmUser!.flag
    Object.assign(state, { lmid, phase: 'linked', isWaiting: false, lianmWay })
    role.onLinked?.(streams)
  }
  async function goOnAir(pushUrl: string) {
    if (!role.goOnAir) return true
    state.isVideo = state.lianmUser!.flag === 'inviteVideo'
    return role.goOnAir(pushUrl, state.isVideo)
  }

  function switchVideo() {
    if (state.phase !== 'linked') return
    state.isVideo = !state.isVideo
    if (state.isVideo) void pusher.startPreview()
    else pusher.stopPreview()
    void signal(state.lianmUser!, state.isVideo ? 'switchVideo' : 'switchVoice')
    role.onMediaChanged?.()
  }

  function unlink() {
    role.goOffAir(state.lianmUser!)
    reset()
    if (isViewer) return
    state.phase = 'ending'
    delay(1000, reset)
  }
  /** Ends the link at once, without waiting for the host. */
  function hangUp() {
    if (!state.lmid) return
    void closeAtHost(state.lmid)
    void sendClose(state.lianmUser!)
    unlink()
  }
  function fail() {
    toast('连麦失败，请稍后再试')
    hangUp()
  }

  /** An anchor stays linked until the host has answered; a viewer's camera goes off at once. */
  const { submit: endLm } = useSubmit(async () => {
    const id = state.lmid
    if (isViewer || !id) return hangUp()
    await closeAtHost(id)
    if (state.lmid !== id) return
    void sendClose(state.lianmUser!)
    unlink()
  })
  async function closeLianm() {
    if (await modal('确认关闭连麦？')) await endLm()
  }

  return { link, goOnAir, switchVideo, unlink, hangUp, fail, endLm, closeLianm }
}
