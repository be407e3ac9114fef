import { computed, reactive } from 'vue'
import type { Broadcast } from './broadcast'
import type { MoreEntry } from './MoreSheet.vue'

export type AnchorTools = ReturnType<typeof useAnchorTools>

/** The popups that both anchor pages have, and their entries for "更多". */
export function useAnchorTools(broadcast: Broadcast) {
  const popups = reactive({
    morePopup: false,
    goodsPopup: false,
    showsendRedbag: false,
    scopePopup: false,
    noticePopup: false,
    blackPopup: false,
  })
  const whileLive = (entry: MoreEntry) => broadcast.isStart && entry

  const entries = computed(() => {
    const { isPaused } = broadcast.pusher.state
    return {
      scope: { text: '观看范围', icon: 'i-ri-eye-line', run: () => (popups.scopePopup = true) },
      notice: whileLive({ text: '直播公告', icon: 'i-ri-megaphone-line', run: () => (popups.noticePopup = true) }),
      blocked: whileLive({ text: '直播管理', icon: 'i-ri-user-settings-line', run: () => (popups.blackPopup = true) }),
      pause: whileLive({
        text: isPaused ? '播放' : '暂停',
        icon: isPaused ? 'i-ri-play-circle-line' : 'i-ri-pause-circle-line',
        run: broadcast.toogeleState,
      }),
    }
  })
  return reactive({ popups, entries })
}
