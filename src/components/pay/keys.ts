import { useEventListener } from '@vueuse/core'
import { inject, type Ref } from 'vue'
import { pageKey, topPage } from '@/kit/pages'

/** A digit, the point, or an empty text: delete. */
export type Key = number | '.' | ''

/** Hears a real keyboard while `part` is what the user sees: no other page, dialog or field has it. */
export function useKeyboard(part: Ref<HTMLElement | null>, hear: (event: KeyboardEvent) => void) {
  const page = inject(pageKey)
  useEventListener('keydown', event => {
    if (!part.value || topPage.value !== page || event.ctrlKey || event.metaKey || event.altKey) return
    const owner = event.target instanceof Element && event.target.closest('[role=dialog], input, textarea')
    if (!owner || owner.contains(part.value)) hear(event)
  })
}
