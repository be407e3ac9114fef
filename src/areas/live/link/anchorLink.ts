import { computed, ref, watch } from 'vue'
import { useDelay } from '@/common/app/timers'
import { im } from '@/common/im'
import { toast } from '@/kit/dialogs'
import type { LivePusher } from '@/kit/live/usePusher'
import type { LinkMedia } from '../room/protocol'
import type { Room } from '../room/room'
import { useLinkMic } from './linkMic'

/** The console's side of a link-mic: it plays the partner and tells the audience. */
export function useAnchorLink(room: Room, pusher: LivePusher) {
  const delay = useDelay()
  const playUrl = ref('')
  /**
   * The partner's HLS stream, which only the host names. The record may still be that of an earlier link-mic, and tells its
   * partner only by name.
   */
  const fallback = computed(() => {
    const { lianmai } = room.liveInfo ?? {}
    const isCurrent = lianmai && lianmai.partner_user.nickname === link.lianmUser?.nickname
    return isCurrent ? lianmai.partner_history.play_url.m3u8 : ''
  })

  function setGroupCustomField() {
    const media: LinkMedia = { myVideo: link.isVideo ? 'inviteVideo' : 'inviteVoice', youVideo: link.lianmWay }
    const groupCustomField = [{ key: 'lianmai', value: JSON.stringify(media) }]
    // After a failure the viewers keep the earlier values, and still get picture and sound.
    im.updateGroupProfile({ groupID: room.room_id, groupCustomField }).catch(() => {})
  }

  const link = useLinkMic(room, pusher, {
    onLinked(streams) {
      pusher.stopBgm()
      setGroupCustomField()
      void room.getLiveInfo()
      delay(200, () => {
        if (link.phase !== 'linked') return
        playUrl.value = streams.playUrl
        void room.sendChatroomMsg('startLm', streams.roomUrl)
      })
    },
    onMediaChanged: setGroupCustomField,
    goOffAir(partner) {
      void room.sendChatroomMsg('closeLm', partner.account)
      // The partner may have hung up just when the anchor didn't want to be seen or heard. No word at the live's own end.
      if (pusher.state.isMute || !link.isVideo)
        delay(200, () => pusher.state.isPreviewing && toast('连麦已结束，您的摄像头和麦克风已打开', { ms: 4000 }))
      pusher.state.isMute = false
      if (!link.isVideo) void pusher.startPreview()
    },
  })
  watch(
    () => link.isLianm,
    isLianm => isLianm || (playUrl.value = ''),
  )

  return { link, playUrl, fallback }
}
