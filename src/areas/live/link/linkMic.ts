import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useDelay } from '@/common/app/timers'
import { useSubmit } from '@/common/data/submit'
import { sendSingleMsg } from '@/common/live/signals'
import { request, type Id } from '@/config/request'
import { session } from '@/config/session'
import { loading, modal, toast } from '@/kit/dialogs'
import type { LivePusher } from '@/kit/live/usePusher'
import type { Media, Sender, Signal } from '../room/protocol'
import type { Room } from '../room/room'

/** Who asks whom: a viewer the anchor, the anchor a viewer, or one anchor another (PK). */
export type Relation = 'a2u' | 'u2a' | 'u2u'
const agreementTypes = { u2u: 0, u2a: 1, a2u: 2 } as const

/** A request for a link-mic, with the person at its other end. */
export interface LinkRequest extends Sender {
  userId: string
  type: Relation
  /** The medium that was asked for. It is the viewer's: an anchor always starts with her camera. */
  flag: Media
}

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

export type LinkMic = ReturnType<typeof useLinkMic>

/** The link-mic's hand-shake, for both roles. Only who was asked may answer, and only the partner may end or switch. */
export function useLinkMic(room: Room, pusher: LivePusher, role: LinkRole) {
  const isViewer = room.role === 'viewer'
  const delay = useDelay()

  /** "joining": agreed or agreeing, but not on the air yet. "ending": an anchor shows the partner a second longer. */
  const phase = ref<'idle' | 'asking' | 'joining' | 'linked' | 'ending'>('idle')
  const lianmUser = shallowRef<LinkRequest>()
  /** The partner's medium. */
  const lianmWay = ref<Media>('inviteVideo')
  const isVideo = ref(true)
  /** The own request has gone out, and its popup shows. */
  const isWaiting = ref(false)
  /** The other side has refused or withdrawn, and its popup shows. */
  const isTurnedDown = ref(false)
  /** The requests of others, newest first. */
  const requests = shallowRef<LinkRequest[]>([])
  /** Whose answer may still be under way although the request was withdrawn. */
  const withdrawn = new Set<string>()
  let lmid: Id = ''
  /** Counts the attempts, so that a step that comes late knows that its attempt is over. */
  let attempt = 0

  async function signal(to: Sender, flag: string, fields: object = {}) {
    const isSent = await sendSingleMsg('inviteLm', { flag, uid: session.user?.id, ...fields }, to.account)
    if (!isSent) toast('发送失败')
    return isSent
  }
  const closeAtHost = (id: Id) => request('live_lianmai/endLM', { lianmai_id: id }, { isReturn: 1 })
  const sendClose = (to: Sender) => signal(to, 'closeLm', isViewer ? { type: 'a2u' } : {})
  const drop = (isGone: (one: LinkRequest) => boolean) => (requests.value = requests.value.filter(one => !isGone(one)))

  function begin(next: 'asking' | 'joining', partner?: LinkRequest) {
    phase.value = next
    lianmUser.value = partner
    isTurnedDown.value = false
    const mine = ++attempt
    return () => mine === attempt
  }
  function reset() {
    attempt++
    phase.value = 'idle'
    isWaiting.value = false
    isVideo.value = true
    lmid = ''
  }

  function link(id: Id, streams: { playUrl: string; roomUrl: string }) {
    lmid = id
    phase.value = 'linked'
    isWaiting.value = false
    lianmWay.value = isViewer ? 'inviteVideo' : lianmUser.value!.flag
    role.onLinked?.(streams)
  }
  async function goOnAir(pushUrl: string) {
    if (!role.goOnAir) return true
    isVideo.value = lianmUser.value!.flag === 'inviteVideo'
    return role.goOnAir(pushUrl, isVideo.value)
  }
  function unlink() {
    role.goOffAir(lianmUser.value!)
    reset()
    if (isViewer) return
    phase.value = 'ending'
    delay(1000, reset)
  }

  /* ---- asking ---- */

  /** `findPartner` maps between user id and account. True once the request has gone out. */
  const { submit: applyLianm } = useSubmit(async (findPartner: () => Promise<LinkRequest>) => {
    if (phase.value !== 'idle') return false
    const isCurrent = begin('asking')
    const endLoading = loading()
    try {
      const partner = await findPartner()
      const { code, msg } = await request('live_lianmai/inviteLM', { partner_user_id: partner.userId })
      if (code !== 200) toast(msg)
      if (code !== 200 || !isCurrent()) return false
      lianmUser.value = partner
      withdrawn.delete(partner.account)
      const isSent = await signal(partner, partner.flag, { type: partner.type })
      if (isCurrent() && !lmid) isWaiting.value = isSent
      return isSent
    } finally {
      endLoading()
      if (isCurrent() && !lmid && !isWaiting.value) reset()
    }
  })

  function cancelLianm() {
    const partner = lianmUser.value
    // An agreement has come already, but this side hasn't got on the air.
    if (lmid) return hangUp()
    reset()
    if (!partner) return
    withdrawn.add(partner.account)
    void signal(partner, 'cancelLm', { type: partner.type })
  }

  async function onAgreed({ lmid: id, playUrl, pushUrl }: Signal<'inviteLm'>) {
    const isCurrent = begin('joining', lianmUser.value)
    lmid = id
    // Without the permissions the popup stays, and cancelling ends the link.
    if (role.prepare && !((await role.prepare()) && isCurrent())) return
    link(id, { playUrl, roomUrl: playUrl })
    if (!(await goOnAir(pushUrl)) && isCurrent()) fail()
  }

  /* ---- being asked ---- */

  const { submit: agreeLianm } = useSubmit(async (asked: LinkRequest) => {
    const isPending = () => requests.value.some(one => one.account === asked.account && one.type === asked.type)
    if (role.prepare && !(await role.prepare())) return
    if (phase.value === 'asking') cancelLianm()
    if (phase.value !== 'idle' || !isPending()) return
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
      const isOnAir = isWanted() && (await goOnAir(attach.receive_push_url))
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
      link(id, { playUrl: attach.receive_play_url?.flv, roomUrl: attach.invite_cdn_play_url?.flv })
    } finally {
      if (isCurrent() && !lmid) reset()
    }
  })

  function refuseLianm(asked: LinkRequest) {
    drop(one => one === asked)
    void signal(asked, 'refuseLm', { type: asked.type })
  }

  /* ---- on the air ---- */

  function switchVideo() {
    if (phase.value !== 'linked') return
    isVideo.value = !isVideo.value
    if (isVideo.value) void pusher.startPreview()
    else pusher.stopPreview()
    void signal(lianmUser.value!, isVideo.value ? 'switchVideo' : 'switchVoice')
    role.onMediaChanged?.()
  }

  /** Ends the link at once, without waiting for the host. */
  function hangUp() {
    if (!lmid) return
    void closeAtHost(lmid)
    void sendClose(lianmUser.value!)
    unlink()
  }
  function fail() {
    toast('连麦失败，请稍后再试')
    hangUp()
  }

  /** An anchor stays linked until the host has answered; a viewer's camera goes off at once. */
  const { submit: endLm } = useSubmit(async () => {
    const id = lmid
    if (isViewer || !id) return hangUp()
    await closeAtHost(id)
    if (lmid !== id) return
    void sendClose(lianmUser.value!)
    unlink()
  })
  async function closeLianm() {
    if (await modal('确认关闭连麦？')) await endLm()
  }

  /** Ends whatever runs, because the live is over or the page closes. */
  function abort() {
    requests.value = []
    if (!room.isSameUser()) {
      pusher.stop()
      reset()
    } else if (phase.value === 'asking' || lmid) cancelLianm()
    else if (phase.value === 'joining') reset()
  }
  onScopeDispose(abort)

  /* ---- the other side's signals ---- */

  function onRequest({ sender, flag, type }: Signal<'inviteLm'>) {
    const heard: string[] = isViewer ? ['u2a'] : ['a2u', 'u2u']
    if (!sender.userId || !heard.includes(type)) return
    const asked = { ...sender, userId: sender.userId, type: type as Relation, flag: flag as Media }
    drop(one => one.account === asked.account && one.type === type)
    requests.value = [asked, ...requests.value]
    isTurnedDown.value &&= !isViewer
  }

  function onWithdrawal({ sender, type }: Signal<'inviteLm'>) {
    const count = requests.value.length
    drop(one => one.account === sender.account && one.type === type)
    // It has crossed the own agreement. Its sender may have left the page, and then can't close the link.
    const hasCrossed = !!lmid && sender.account === lianmUser.value?.account && type === lianmUser.value.type
    if (hasCrossed) hangUp()
    if (isViewer && (hasCrossed || requests.value.length < count)) isTurnedDown.value = true
  }

  room.onSignal('inviteLm', received => {
    const { sender, flag } = received
    const isPartner = sender.account === lianmUser.value?.account
    const wasAsked = isPartner && phase.value === 'asking'
    if (flag === 'inviteVideo' || flag === 'inviteVoice') onRequest(received)
    else if (flag === 'cancelLm') onWithdrawal(received)
    else if (flag === 'agreeLm' && received.lmid) {
      if (wasAsked) void onAgreed(received)
      // The agreement has crossed the withdrawal: nobody must stay on the air alone.
      else if (withdrawn.delete(sender.account) && received.lmid !== String(lmid)) {
        void closeAtHost(received.lmid)
        void sendClose(sender)
      }
    } else if (flag === 'refuseLm' && wasAsked) {
      reset()
      isTurnedDown.value = true
    } else if (flag === 'closeLm') {
      drop(one => one.account === sender.account)
      if (isPartner && lmid) unlink()
    } else if ((flag === 'switchVoice' || flag === 'switchVideo') && isPartner && phase.value === 'linked') {
      lianmWay.value = flag === 'switchVoice' ? 'inviteVoice' : 'inviteVideo'
      role.onMediaChanged?.()
    }
  })

  return reactive({
    phase,
    isLianm: computed(() => phase.value === 'linked' || phase.value === 'ending'),
    lianmUser,
    lianmWay,
    isVideo,
    isWaiting,
    isTurnedDown,
    requests,
    applyLianm,
    cancelLianm,
    agreeLianm,
    refuseLianm,
    switchVideo,
    switchMicrophone: () => void (pusher.state.isMute = !pusher.state.isMute),
    closeLianm,
    endLm,
    fail,
    abort,
  })
}
