/** The second half of a double tap doesn't press what has meanwhile come to lie under the finger. Returns what ends it. */
export function ignoreStrayTaps() {
  const ending = new AbortController()
  const listening = { capture: true, signal: ending.signal }
  let pressed: Element | undefined
  let [x, y, at] = [0, 0, -Infinity]
  let stray = false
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
      stray = again && !pressed!.contains(document.elementFromPoint(x, y))
      if (stray) return stop(event)
      const target = event.target as Element
      pressed = target.closest('button, a, .tap') ?? target
      ;[x, y] = [event.clientX, event.clientY]
    },
    listening,
  )
  // A click without a finger comes from a keyboard or a screen reader.
  addEventListener('click', event => stray && event.isTrusted && event.detail && stop(event), listening)
  return () => ending.abort()
}
