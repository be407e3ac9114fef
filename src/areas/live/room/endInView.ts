import { useResizeObserver } from '@vueuse/core'
import type { Ref } from 'vue'

/** Keeps a list at its end when something below, such as the explained goods or the keyboard, makes it shorter. */
export function keepEndInView(list: Readonly<Ref<HTMLElement | null>>) {
  let height = 0
  useResizeObserver(list, () => {
    const box = list.value!
    if (box.scrollHeight - box.scrollTop - height < 20) box.scrollTop = box.scrollHeight
    height = box.clientHeight
  })
}
