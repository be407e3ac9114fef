import { shallowReactive } from 'vue'
import { sendSingleMsg } from '@/common/live/signals'
import { request, type Id } from '@/config/request'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import type { Media, Sender } from '../room/protocol'
import type { Room } from '../room/room'

/** Who asks whom: a viewer the anchor, the anchor a viewer, or one anchor another (PK). */
export type Relation = 'a2u' | 'u2a' | 'u2u'

/** A request for a link-mic, with the person at its other end. */
export interface LinkRequest extends Sender {
  userId: string
  type: Relation
  /** The medium that was asked for. It is the viewer's: an anchor always starts with her camera. */
  flag: Media
}

export type LinkState = ReturnType<typeof createLinkState>

/** How far this page's link-mic has come, and with whom. */
export function createLinkState(room: Room) {
  const isViewer = room.role === 'viewer'
  const state = shallowReactive({
    /** "joining": agreed or agreeing, but not on the air yet. "ending": an anchor shows the partner a second longer. */
    phase: 'idle' as 'idle' | 'asking' | 'joining' | 'linked' | 'ending',
    lianmUser: undefined as LinkRequest | undefined,
    /** The partner's medium. */
    lianmWay: 'inviteVideo' as Media,
    isVideo: true,
    /** The own request has gone out, and its popup shows. */
    isWaiting: false,
    /** The other side has refused or withdrawn, and its popup shows. */
    isTurnedDown: false,
    /** The host's id of the link-mic, from the agreement on. */
    lmid: '' as Id,
  })
  /** Counts the attempts, so that a step that comes late knows that its attempt is over. */
  let attempt = 0

  function begin(phase: 'asking' | 'joining', lianmUser?: LinkRequest) {
    Object.assign(state, { phase, lianmUser, isTurnedDown: false })
    const mine = ++attempt
    return () => mine === attempt
  }
  function reset() {
    attempt++
    Object.assign(state, { phase: 'idle', isWaiting: false, isVideo: true, lmid: '' })
  }

  async function signal(to: Sender, flag: string, fields: object = {}) {
    const isSent = await sendSingleMsg('inviteLm', { flag, uid: session.user?.id, ...fields }, to.account)
    if (!isSent) toast('发送失败')
    return isSent
  }
  const sendClose = (to: Sender) => signal(to, 'closeLm', isViewer ? { type: 'a2u' } : {})
  const closeAtHost = (id: Id) => request('live_lianmai/endLM', { lianmai_id: id }, { isReturn: 1 })

  return { isViewer, state, begin, reset, signal, sendClose, closeAtHost }
}
