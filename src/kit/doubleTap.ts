/** A tap doesn't press what has meanwhile come to lie under the finger, nor does the second half of a double tap. Returns what ends it. */
export function ignoreStrayTaps() {
  const ending = new AbortController()
  const listening = { capture: true, signal: ending.signal }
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
      if (!event.isTrusted) return // a program means what it presses
      const again = event.timeStamp - at < 300 && Math.hypot(event.clientX - x, event.clientY - y) < 40
      at = event.timeStamp
      stray = again && isGone()
      if (stray) return stop(event)
      const target = event.target as Element
      pressed = target.closest('button, a, .tap') ?? target
      ;[x, y] = [event.clientX, event.clientY]
    },
    listening,
  )
  addEventListener(
    'click',
    event => {
      const byFinger = event.isTrusted && event.detail // a keyboard and a screen reader click without one
      if (byFinger && (stray || (isGone() && !pressed?.contains(event.target as Node)))) stop(event)
    },
    listening,
  )
  return () => ending.abort()
}
