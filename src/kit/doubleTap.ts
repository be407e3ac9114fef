import { getCurrentInstance, watch } from 'vue'
import { layers } from './layers'
import { topPage } from './pages'

// In ms.
/** The second half of a double tap follows within this time. */
const doubleTap = 300
/** An impatient second tap may take this long … */
const repeated = 1100
/** … or come just after a slow host has answered: nobody reads in less time what has just opened. */
const reaction = 500

/**
 * Taps are ignored for a moment from now on. The mark explains that in a performance trace, and the browser tests wait for
 * its end.
 */
export function markPause(reason: 'layers changed' | 'action ended' | 'rows moved') {
  performance.clearMarks(reason)
  performance.mark(reason)
}

interface Tap {
  target: Element
  x: number
  y: number
  at: number
}
/** Another element lies now where the tap went. */
const isGone = ({ target, x, y }: Tap) => !target.contains(document.elementFromPoint(x, y))

let isRepeated = false
/**
 * True while the app handles a tap that may be meant for what lay at the same spot before. It may open and close things,
 * but must not send, pay or delete: `useSubmit` and the dialogs see to that.
 */
export const isRepeatedTap = () => isRepeated && !getCurrentInstance() // what a component does as it opens is no tap

let isSameSpot = false
/**
 * True while the app handles a tap at the spot of the one before it that comes just after `change`: the finger began to
 * move before the user could see what the first tap has done.
 */
export const isLateTap = (change: number) => isSameSpot && performance.now() - change < reaction

/**
 * Ignores a tap, or the second half of a double tap, when another element has moved under the finger.
 */
export function ignoreStrayTaps(signal: AbortSignal) {
  const listening = { capture: true, signal }
  let layersChangedAt = -Infinity
  function noteChange() {
    layersChangedAt = performance.now()
    markPause('layers changed')
  }
  signal.addEventListener('abort', watch([topPage, () => layers.length], noteChange, { flush: 'sync' }))

  /** The latest taps, as long as they hit the same spot: the last one on each target. */
  let taps: Tap[] = []
  let pressed: Tap | undefined
  let [isStray, mayRepeat] = [false, false]
  const stop = (event: Event) => {
    event.stopPropagation()
    event.preventDefault()
  }

  addEventListener(
    'pointerdown',
    event => {
      if (!event.isTrusted) return // synthetic events always hit their intended target
      const { clientX: x, clientY: y, timeStamp: at } = event
      taps = taps.filter(tap => Math.hypot(x - tap.x, y - tap.y) < 40)
      const earlier = taps.findLast(isGone)
      const age = at - (earlier?.at ?? -Infinity)
      const hasJustOpened = !!earlier && at - layersChangedAt < reaction
      const element = event.target as Element
      // A key has acted before anything could ask `isRepeatedTap`.
      isStray = element.closest('[data-acts-on-press]') ? age < reaction || hasJustOpened : age < doubleTap
      mayRepeat = age < repeated || hasJustOpened
      // Nobody means what has come to lie there so soon: the finger is tapping on and on, and the time starts anew.
      if (isStray || age < reaction) earlier!.at = at
      if (isStray) return stop(event)
      // What moves inside a `data-gestures` element follows the finger, so it counts as one target, as does a switch.
      pressed = { target: element.closest('button, a, .tap, [data-gestures], [role=switch]') ?? element, x, y, at }
    },
    listening,
  )
  addEventListener(
    'click',
    event => {
      if (!event.isTrusted || !event.detail || !pressed) return // `detail` is 0 for a keyboard or a screen reader
      const { target } = pressed
      // A switch that has come under the finger could change what is paid without a sign.
      if (mayRepeat && target.matches('[role=switch]')) return stop(event)
      if (isStray || (isGone(pressed) && !target.contains(event.target as Node))) return stop(event)
      isSameSpot = taps.length > 0
      taps = [...taps.filter(tap => tap.target !== target), pressed]
      isRepeated = mayRepeat
      setTimeout(() => (isRepeated = isSameSpot = false))
    },
    listening,
  )
}
