import type { Directive } from 'vue'

/** In px from the corner of the window. */
export interface Point {
  x: number
  y: number
}
type Handler = (point: Point) => unknown

const delay = 450
/** A finger that moves further than this many px doesn't rest. */
const tolerance = 10

const handlers = new WeakMap<HTMLElement, Handler>()

/** Calls `fire` unless the finger lifts, moves or starts a scroll first. */
function whenRested({ clientX, clientY }: PointerEvent, fire: () => void) {
  const watching = new AbortController()
  const options = { signal: watching.signal, capture: true }
  const timer = setTimeout(fire, delay)
  function cancel() {
    clearTimeout(timer)
    watching.abort()
  }
  addEventListener('pointerup', cancel, options)
  addEventListener('pointercancel', cancel, options)
  addEventListener(
    'pointermove',
    moved => Math.hypot(moved.clientX - clientX, moved.clientY - clientY) > tolerance && cancel(),
    options,
  )
}

/**
 * `v-long-press="point => …"`: a finger that rests on the element, or a right click. No tap follows it.
 * Not VueUse's `onLongPress`: its watchers cost too much on every row of a busy list.
 */
export const vLongPress: Directive<HTMLElement, Handler> = {
  mounted(element, { value }) {
    handlers.set(element, value)
    element.style.cssText += ';user-select:none;-webkit-user-select:none;-webkit-touch-callout:none'
    let hasFired = false
    function fire({ clientX, clientY }: MouseEvent) {
      if (!hasFired) handlers.get(element)?.({ x: clientX, y: clientY })
      hasFired = true
    }
    function swallowTap(event: Event) {
      if (!hasFired) return
      hasFired = false
      event.stopImmediatePropagation()
      event.preventDefault()
    }
    element.addEventListener('pointerdown', event => {
      hasFired = false
      whenRested(event, () => fire(event))
    })
    element.addEventListener('contextmenu', event => {
      event.preventDefault()
      fire(event)
    })
    element.addEventListener('click', swallowTap, true)
  },
  updated: (element, { value }) => void handlers.set(element, value),
  unmounted: element => void handlers.delete(element),
}
