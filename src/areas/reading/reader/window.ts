import { useEventListener } from '@vueuse/core'
import { onMounted, reactive, type Ref } from 'vue'
import { textWindowHeight } from './geometry'

/** The size of a page's text window, in the page's own px. `free` is the window below the status bar. */
export function useTextWindow(free: Readonly<Ref<HTMLElement | null>>) {
  const size = reactive({ width: 0, innerHeight: 0 })
  function measure() {
    size.width = free.value!.clientWidth
    size.innerHeight = textWindowHeight(free.value!.clientHeight)
  }
  onMounted(measure)
  // The keyboard changes only the height, and must not break the book into other pages.
  useEventListener('resize', () => free.value!.clientWidth !== size.width && measure())
  return size
}
