import { shallowRef } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { Media, Signal } from '../room/protocol'
import type { Asking } from './asking'
import type { LinkRole, OnAir } from './onAir'
import type { LinkRequest, LinkState, Relation } from './state'

const agreementTypes = { u2u: 0, u2a: 1, a2u: 2 } as const

/** The requests of others for a link-mic, and the own answers. */
export function useRequests(
  { isViewer, state, begin, reset, signal, closeAtHost }: LinkState,
  onAir: OnAir,
  asking: Asking,
  role: LinkRole,
) {
  /** Newest first. */
  const requests = shallowRef<LinkRequest[]>([])
  const drop = (isGone: (one: LinkRequest) => boolean) => (requests.value = requests.value.filter(one => !isGone(one)))

  const { submit: agreeLianm } = useSubmit(async (asked: LinkRequest) => {
    const isPending = () => requests.value.some(one => one.account === asked.account && one.type === asked.type)
    if (role.prepare && !(await role.prepare())) return
    if (state.phase === 'asking') asking.cancelLianm()
    if (state.phase !== 'idle' || !isPending()) return
    const isCurrent = begin('joining', asked)
    const isWanted = () => isCurrent() && isPending()
    const forget = () => drop(one => one.account === asked.account)
    try {
      const fields = { partner_user_id: asked.userId, type: agreementTypes[asked.type] }
      const { code, msg, data } = await request('live_lianmai/agreeLM', fields)
      if (code !== 200) {
        if (isViewer) forget()
        return toast(msg)
      }
      const { id, attach } = data
      const isOnAir = isWanted() && (await onAir.goOnAir(attach.receive_push_url))
      if (!isOnAir || !isWanted()) {
        if (isViewer) role.goOffAir(asked)
        void closeAtHost(id)
        if (!isWanted()) return
        toast('连麦失败，请稍后再试')
        return refuseLianm(asked)
      }
      forget()
      const own = isViewer ? { type: asked.type } : { pushUrl: attach.invite_push_url }
      void signal(asked, 'agreeLm', { playUrl: attach.invite_play_url.flv, lmid: id, ...own })
      onAir.link(id, { playUrl: attach.receive_play_url?.flv, roomUrl: attach.invite_cdn_play_url?.flv })
    } finally {
      if (isCurrent() && !state.lmid) reset()
    }
  })

  function refuseLianm(asked: LinkRequest) {
    drop(one => one === asked)
    void signal(asked, 'refuseLm', { type: asked.type })
  }

  /** Nobody must wait for the answer of somebody who has left. Viewers hear that the live has ended. */
  function refuseAll() {
    for (const asked of requests.value) if (asked.type !== 'a2u') refuseLianm(asked)
    drop(() => true)
  }

  function onRequest({ sender, flag, type }: Signal<'inviteLm'>) {
    const heard: string[] = isViewer ? ['u2a'] : ['a2u', 'u2u']
    if (!sender.userId || !heard.includes(type)) return
    const asked = { ...sender, userId: sender.userId, type: type as Relation, flag: flag as Media }
    drop(one => one.account === asked.account && one.type === type)
    requests.value = [asked, ...requests.value]
    state.isTurnedDown &&= !isViewer
  }

  function onWithdrawal({ sender, type }: Signal<'inviteLm'>) {
    const count = requests.value.length
    drop(one => one.account === sender.account && one.type === type)
    // It has crossed the own agreement. Its sender may have left the page, and then can't close the link.
    const hasCrossed = !!state.lmid && sender.account === state.lianmUser?.account && type === state.lianmUser.type
    if (hasCrossed) onAir.hangUp()
    if (isViewer && (hasCrossed || requests.value.length < count)) state.isTurnedDown = true
  }

  return { requests, drop, agreeLianm, refuseLianm, refuseAll, onRequest, onWithdrawal }
}
