import { onLongPress } from '@vueuse/core'
import type { Directive } from 'vue'

/** In px from the corner of the window. */
export interface Point {
  x: number
  y: number
}
type Handler = (point: Point) => unknown

const bound = new WeakMap<HTMLElement, { handler: Handler; stop: () => void }>()

/** `v-long-press="point => …"`: a finger that rests on the element, or a right click. A scroll cancels it, and no tap follows it. */
export const vLongPress: Directive<HTMLElement, Handler> = {
  mounted(element, { value }) {
    let hasFired = false
    function fire({ clientX, clientY }: MouseEvent) {
      if (!hasFired) bound.get(element)?.handler({ x: clientX, y: clientY })
      hasFired = true
    }
    bound.set(element, { handler: value, stop: onLongPress(element, fire, { delay: 450 }) })
    for (const property of ['user-select', '-webkit-user-select', '-webkit-touch-callout'])
      element.style.setProperty(property, 'none')
    element.addEventListener('pointerdown', () => (hasFired = false))
    element.addEventListener('contextmenu', event => {
      event.preventDefault()
      fire(event)
    })
    element.addEventListener(
      'click',
      event => {
        if (!hasFired) return
        hasFired = false
        event.stopImmediatePropagation()
        event.preventDefault()
      },
      true,
    )
  },
  updated(element, { value }) {
    bound.get(element)!.handler = value
  },
  unmounted: element => bound.get(element)?.stop(),
}
