import { nextTick, watch, type Ref } from 'vue'
import { zoomOf } from '@/kit/zoom'

/**
 * Rows that come or change above the screen must not move what the user is looking at. Browsers see to that by
 * themselves, except for Safari.
 */
export function useScrollAnchor(rows: () => unknown, body: Readonly<Ref<HTMLElement | undefined>>) {
  if (CSS.supports('overflow-anchor', 'auto')) return
  watch(rows, async () => {
    const scroller = body.value?.closest('.scroll')
    const anchor = scroller?.scrollTop ? document.elementFromPoint(innerWidth / 2, innerHeight / 2) : null
    if (!anchor || !body.value!.contains(anchor)) return
    const { top } = anchor.getBoundingClientRect()
    await nextTick()
    if (anchor.isConnected) scroller!.scrollTop += (anchor.getBoundingClientRect().top - top) / zoomOf(scroller!)
  })
}
