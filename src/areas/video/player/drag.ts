import { useEventListener } from '@vueuse/core'
import type { Ref } from 'vue'
import { pointIn } from '@/kit/zoom'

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
  let down: { pointerId: number; origin: Element; at: Travel } | undefined
  let gesture: Gesture | undefined
  let wasSwipe = false

  function travelOf(event: PointerEvent): Travel {
    const { x, y } = pointIn(area.value!, event)
    return { x: x - down!.at.x, y: y - down!.at.y }
  }

  useEventListener(area, 'pointerdown', (event: PointerEvent) => {
    if (gesture || event.button) return
    down = { pointerId: event.pointerId, origin: event.target as Element, at: pointIn(area.value!, event) }
    wasSwipe = false
  })
  useEventListener('pointermove', event => {
    if (!down || event.pointerId !== down.pointerId) return
    const travel = travelOf(event)
    gesture ??= recognise(travel, down.origin)
    gesture?.move(travel)
  })
  useEventListener(['pointerup', 'pointercancel'], event => {
    if (!down || event.pointerId !== down.pointerId) return
    const travel = event.type === 'pointerup' ? travelOf(event) : { x: 0, y: 0 }
    wasSwipe = Math.hypot(travel.x, travel.y) > swipeThreshold
    gesture ??= recognise(travel, down.origin)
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
