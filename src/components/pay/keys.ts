import { useEventListener } from '@vueuse/core'
import type { Ref } from 'vue'
import { ownPage, topPage } from '@/kit/pages'

/** A digit, the decimal point, or an empty string for delete. */
export type Key = number | '.' | ''

/** Listens to a hardware keyboard while `part` is on top and no other dialog or field has the focus. */
export function useKeyboard(part: Ref<HTMLElement | null>, hear: (event: KeyboardEvent) => void) {
  const page = ownPage()
  useEventListener('keydown', event => {
    if (!part.value || topPage.value !== page || event.ctrlKey || event.metaKey || event.altKey) return
    const owner = event.target instanceof Element && event.target.closest('[role=dialog], input, textarea')
    if (!owner || owner.contains(part.value)) hear(event)
  })
}
