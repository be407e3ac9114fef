import { useEventListener } from '@vueuse/core'
import type { Ref } from 'vue'
import { fontPercent } from '@/kit/screen'

/** A finger's way since it came down, in the page's own pixels: `x` to the right, `y` downwards. */
export interface Travel {
  x: number
  y: number
}
export interface Gesture {
  move: (travel: Travel) => void
  /** The travel is zero if the system took the touch away. */
  end: (travel: Travel) => void
}

/** In px. Any longer drag is a swipe, and no longer a tap. */
export const swipeThreshold = 10

/** Follows one finger. `recognise` is asked at each move until it returns the gesture that takes the rest of the drag. */
export function useDrag(
  area: Readonly<Ref<HTMLElement | null>>,
  recognise: (travel: Travel, origin: Element) => Gesture | undefined,
) {
  let down: PointerEvent | undefined
  let gesture: Gesture | undefined
  let wasSwipe = false

  function travelOf({ clientX, clientY }: PointerEvent): Travel {
    const zoom = fontPercent.value / 100
    return { x: (clientX - down!.clientX) / zoom, y: (clientY - down!.clientY) / zoom }
  }

  useEventListener(area, 'pointerdown', (event: PointerEvent) => {
    if (gesture || event.button) return
    down = event
    wasSwipe = false
  })
  useEventListener('pointermove', event => {
    if (!down || event.pointerId !== down.pointerId) return
    const travel = travelOf(event)
    gesture ??= recognise(travel, down.target as Element)
    gesture?.move(travel)
  })
  useEventListener(['pointerup', 'pointercancel'], event => {
    if (!down || event.pointerId !== down.pointerId) return
    const travel = event.type === 'pointerup' ? travelOf(event) : { x: 0, y: 0 }
    wasSwipe = !!gesture && Math.hypot(travel.x, travel.y) > swipeThreshold
    gesture?.end(travel)
    down = gesture = undefined
  })

  // A mouse, and a finger after a short swipe, also click where they are released.
  function ignoreClickOfSwipe(click: Event) {
    if (wasSwipe) click.stopPropagation()
    wasSwipe = false
  }
  useEventListener(area, 'click', ignoreClickOfSwipe, { capture: true })
}
