/**
 * Ignores a tap, or the second half of a double tap, when another element has moved under the finger. Returns a
 * function that uninstalls it.
 */
export function ignoreStrayTaps() {
  const controller = new AbortController()
  const listening = { capture: true, signal: controller.signal }
  let pressed: Element | undefined
  let [x, y, at] = [0, 0, -Infinity]
  let stray = false
  const isGone = () => !pressed?.contains(document.elementFromPoint(x, y))
  const stop = (event: Event) => {
    event.stopPropagation()
    event.preventDefault()
  }

  addEventListener(
    'pointerdown',
    event => {
      if (!event.isTrusted) return // synthetic events always hit their intended target
      const again = event.timeStamp - at < 300 && Math.hypot(event.clientX - x, event.clientY - y) < 40
      at = event.timeStamp
      stray = again && isGone()
      if (stray) return stop(event)
      const target = event.target as Element
      // What moves inside a `data-gestures` element follows the finger, so it counts as one target.
      pressed = target.closest('button, a, .tap, [data-gestures]') ?? target
      ;[x, y] = [event.clientX, event.clientY]
    },
    listening,
  )
  addEventListener(
    'click',
    event => {
      const byFinger = event.isTrusted && event.detail // `detail` is 0 for a keyboard or a screen reader
      if (byFinger && (stray || (isGone() && !pressed?.contains(event.target as Node)))) stop(event)
    },
    listening,
  )
  return () => controller.abort()
}
