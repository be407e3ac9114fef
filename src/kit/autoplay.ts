import { useEventListener } from '@vueuse/core'
import { ref, type Ref } from 'vue'

let unmutingTap: Event | undefined
/** True for the tap that has turned a video's sound on. It shouldn't also pause the video. */
export const hasUnmuted = (tap: Event) => tap === unmutingTap

/** A browser refuses sound before the first tap: `resume` plays without it until then. Bind `isSoundBlocked` to `muted`. */
export function useAutoplay(video: Readonly<Ref<HTMLVideoElement | null>>) {
  const isSoundBlocked = ref(false)
  function unmute(tap: Event) {
    if (isSoundBlocked.value) unmutingTap = tap
    isSoundBlocked.value = false
  }
  useEventListener('click', unmute, { capture: true })
  /** The browser won't start the video even without sound. */
  const needsTap = ref(false)
  useEventListener(video, 'play', () => (needsTap.value = false))
  function resume() {
    video.value?.play().catch((error: Error) => {
      if (error.name !== 'NotAllowedError' || !video.value) return
      if (video.value.muted) return void (needsTap.value = true)
      video.value.muted = isSoundBlocked.value = true
      resume()
    })
  }
  return { isSoundBlocked, needsTap, resume }
}
