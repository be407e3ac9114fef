import { useEventListener } from '@vueuse/core'
import { ref, type Ref } from 'vue'

/** A browser refuses sound before the first tap: `resume` plays without it until then. Bind `isSoundBlocked` to `muted`. */
export function useAutoplay(video: Readonly<Ref<HTMLVideoElement | null>>) {
  const isSoundBlocked = ref(false)
  useEventListener('click', () => (isSoundBlocked.value = false), { capture: true })
  function resume() {
    video.value?.play().catch((error: Error) => {
      if (error.name !== 'NotAllowedError' || !video.value || video.value.muted) return
      video.value.muted = isSoundBlocked.value = true
      resume()
    })
  }
  return { isSoundBlocked, resume }
}
