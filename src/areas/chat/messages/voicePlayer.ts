import { computed, onScopeDispose, reactive, ref } from 'vue'
import { startPlayback, stopPlayback } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { onHide } from '@/kit/pages'

export type VoicePlayer = ReturnType<typeof useVoicePlayer>

/** A page's one player for voice messages. It stops when the page is hidden or closed. */
export function useVoicePlayer() {
  const playMsgid = ref<string>()
  let latest = 0

  function stop() {
    if (playMsgid.value === undefined) return
    latest++
    playMsgid.value = undefined
    void stopPlayback()
  }

  /** Stops the voice `id` if it is the one that plays; any other takes over. */
  async function playVoice(id: string, url: string) {
    if (playMsgid.value === id) return stop()
    const mine = ++latest
    playMsgid.value = id
    await startPlayback(url).catch(() => mine === latest && toast('语音播放失败'))
    if (mine === latest) playMsgid.value = undefined
  }

  onHide(stop)
  onScopeDispose(stop)
  return reactive({ playMsgid, isVoicePlaying: computed(() => playMsgid.value !== undefined), playVoice, stop })
}
