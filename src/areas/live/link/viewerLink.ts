import { useTimeoutFn } from '@vueuse/core'
import { computed, reactive, ref, watch } from 'vue'
import { requestCameraAndMicrophone } from '@/common/device/permissions'
import { im } from '@/common/im'
import { userIdOf } from '@/common/im/accounts'
import { isOwnId } from '@/common/people/follow'
import { TXIM } from '@/common/tim'
import { session } from '@/config/session'
import { toast } from '@/kit/dialogs'
import { isOnAir } from '@/kit/live/onAir'
import { usePage } from '@/kit/pages'
import type { RoomUser } from '../api'
import { readLinkMedia, type LinkMedia, type Media } from '../room/protocol'
import { useRoomPusher } from '../room/pusher'
import type { Watching } from '../viewer/watching'
import { useLinkMic } from './linkMic'

export type ViewerLink = ReturnType<typeof useViewerLink>

/** The record of a room names a partner without his id. */
const isOneself = ({ nickname, avatar }: Omit<RoomUser, 'id'>) =>
  nickname === session.user?.nickname && avatar === session.user.avatar

/** The viewer's side: going on the air beside the anchor, and watching somebody else who does. */
export function useViewerLink(watching: Watching) {
  const { room } = watching
  const page = usePage()
  const pusher = useRoomPusher({ onLost: () => link.fail() })
  const link = useLinkMic(room, pusher, {
    prepare: requestCameraAndMicrophone,
    async goOnAir(pushUrl, isVideo): Promise<boolean> {
      // The anchor has agreed late: on another page or in another app, the viewer wouldn't know that he is seen.
      if (!page.shown || isOnAir()) return false
      if (isVideo) await pusher.startPreview()
      // The viewer may have flipped the camera or turned it off meanwhile, which is no failure.
      return (pusher.state.isPreviewing || !link.isVideo) && pusher.start(pushUrl)
    },
    goOffAir: pusher.stop,
  })

  function applyLianm(flag: Media) {
    const anchor = room.liveInfo?.user
    if (!anchor) return undefined
    // Two audiences would hear him, and muting one live wouldn't mute the other.
    if (isOnAir()) return toast('您正在直播中，无法连麦')
    const userId = String(anchor.id)
    return link.applyLianm(async () => ({
      ...anchor,
      userId,
      account: await TXIM.genAccount(userId),
      type: 'a2u',
      flag,
    }))
  }

  watching.warnBeforeExit(() => (link.isLianm ? '你确定退出直播间并关闭连麦吗？' : ''))
  watching.onStopped(link.abort)

  /* ---- watching somebody else's link-mic ---- */

  const isLianmPlay = ref(false)
  const play_url_lm = ref('')
  const media = ref<LinkMedia>({ myVideo: 'inviteVideo', youVideo: 'inviteVideo' })
  const isReadyLianm = computed(() => link.phase !== 'idle')

  const starting = useTimeoutFn((url: string) => (play_url_lm.value = url), 500, { immediate: false })
  const stopping = useTimeoutFn(stopWatching, 1000, { immediate: false })
  function startWatching(url: string) {
    stopping.stop()
    isLianmPlay.value = true
    starting.start(url)
  }
  function stopWatching() {
    starting.stop()
    isLianmPlay.value = false
    play_url_lm.value = ''
  }

  async function getRoomInfo() {
    const group = await im.getGroupProfile({ groupID: room.room_id }).catch(() => undefined)
    media.value = readLinkMedia(group?.groupCustomField) ?? media.value
  }

  /** Shows the link-mic that the room record names. */
  function showRecordedLink() {
    const { lianmai } = room.liveInfo ?? {}
    if (lianmai && !isOneself(lianmai.partner_user)) startWatching(lianmai.partner_history.play_url.flv)
    else stopWatching()
  }
  async function rereadLink() {
    await room.getLiveInfo()
    if (!isReadyLianm.value) showRecordedLink()
  }

  watching.onEntered(showRecordedLink)
  watching.onJoined(getRoomInfo)
  room.onLine('startLm', ({ value }) => {
    if (isReadyLianm.value) return
    void getRoomInfo()
    startWatching(value)
  })
  room.onLine('closeLm', ({ value }) => {
    if (isReadyLianm.value) return
    if (!isOwnId(userIdOf(value))) return stopping.start()
    // The anchor's agreement came too late for this viewer, and was announced to the room all the same.
    void rereadLink()
  })
  room.onLinkMedia(changed => {
    media.value = changed
    if (!isReadyLianm.value) isLianmPlay.value = true
    void room.getLiveInfo()
  })

  // "startLm" and "closeLm" were ignored meanwhile.
  watch(isReadyLianm, isReady => void (isReady || watching.isOver || rereadLink()))
  watch(
    () => link.isLianm,
    isLianm => isLianm && stopWatching(),
  )

  return reactive({ link, pusher, applyLianm, isLianmPlay, play_url_lm, media })
}
