import { useTimeoutFn } from '@vueuse/core'
import { computed, reactive, ref } from 'vue'
import { hasUnmuted } from '@/kit/autoplay'
import { useKeepAwake } from '@/kit/awake'
import { isRepeatedTap } from '@/kit/doubleTap'
import { onShow, usePage } from '@/kit/pages'

export type Playback = ReturnType<typeof usePlayback>

/** Whether the page's current video plays. `flag` is computed, so no late timer can start a video that isn't seen. */
export function usePlayback(hasVideo: () => boolean) {
  const page = usePage()
  const isPaused = ref(false)
  const waiting = useTimeoutFn(() => {}, 500, { immediate: false })
  const flag = computed(() => page.shown && !isPaused.value && !waiting.isPending.value)
  // An iPhone locks itself during a video that loops.
  useKeepAwake(() => page.shown && !isPaused.value && hasVideo())

  const resume = () => void (isPaused.value = false)
  function resumeSoon() {
    resume()
    waiting.start()
  }
  onShow(() => hasVideo() && resumeSoon())

  /** For every tap on the page that no control keeps to itself. */
  function clickVideo(tap: Event) {
    if (hasVideo() && !hasUnmuted(tap) && !isRepeatedTap()) isPaused.value = !isPaused.value
  }
  return reactive({ flag, isPaused, resume, resumeSoon, clickVideo })
}
