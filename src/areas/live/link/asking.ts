import { useSubmit } from '@/common/data/submit'
import { accepted, request } from '@/config/request'
import { loading } from '@/kit/dialogs'
import type { Signal } from '../room/protocol'
import type { LinkRole, OnAir } from './onAir'
import type { LinkRequest, LinkState } from './state'

export type Asking = ReturnType<typeof useAsking>

/** The own request for a link-mic, and the answer to it. */
export function useAsking(
  { state, begin, reset, signal, sendClose, closeAtHost }: LinkState,
  onAir: OnAir,
  role: LinkRole,
) {
  /** Whose answer may still be under way although the request was withdrawn. */
  const withdrawn = new Set<string>()

  /** `findPartner` maps between user id and account. True once the request has gone out. */
  const { submit: applyLianm } = useSubmit(async (findPartner: () => Promise<LinkRequest>) => {
    if (state.phase !== 'idle') return false
    const isCurrent = begin('asking')
    const endLoading = loading()
    try {
      const partner = await findPartner()
      await accepted(request('live_lianmai/inviteLM', { partner_user_id: partner.userId }))
      if (!isCurrent()) return false
      state.lianmUser = partner
      withdrawn.delete(partner.account)
      const isSent = await signal(partner, partner.flag, { type: partner.type })
      if (isCurrent() && !state.lmid) state.isWaiting = isSent
      return isSent
    } finally {
      endLoading()
      if (isCurrent() && !state.lmid && !state.isWaiting) reset()
    }
  })

  function cancelLianm() {
    const partner = state.lianmUser
    // An agreement has come already, but this side hasn't got on the air.
    if (state.lmid) return onAir.hangUp()
    reset()
    if (!partner) return
    withdrawn.add(partner.account)
    void signal(partner, 'cancelLm', { type: partner.type })
  }

  async function join({ lmid, playUrl, pushUrl }: Signal<'inviteLm'>) {
    const isCurrent = begin('joining', state.lianmUser)
    state.lmid = lmid
    // Without the permissions the popup stays, and cancelling ends the link.
    if (role.prepare && !((await role.prepare()) && isCurrent())) return
    onAir.link(lmid, { playUrl, roomUrl: playUrl })
    if (!(await onAir.goOnAir(pushUrl)) && isCurrent()) onAir.fail()
  }

  const isAskedNow = ({ account }: Signal['sender']) => state.phase === 'asking' && account === state.lianmUser?.account

  function onAgreed(agreement: Signal<'inviteLm'>) {
    const { sender, lmid } = agreement
    if (isAskedNow(sender)) void join(agreement)
    // The agreement has crossed the withdrawal: nobody must stay on the air alone.
    else if (withdrawn.delete(sender.account) && lmid !== String(state.lmid)) {
      void closeAtHost(lmid)
      void sendClose(sender)
    }
  }
  function onRefused({ sender }: Signal<'inviteLm'>) {
    if (!isAskedNow(sender)) return
    reset()
    state.isTurnedDown = true
  }

  return { applyLianm, cancelLianm, onAgreed, onRefused }
}
