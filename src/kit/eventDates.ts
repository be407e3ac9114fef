const types = ['click', 'pointerdown', 'pointerup', 'touchstart', 'touchmove', 'touchend', 'input', 'change', 'keydown']

/**
 * Vue drops an event that seems older than the listener it bubbles to. It compares the phone's clock, so once that has
 * been set back, taps on everything drawn before would do nothing. Such events are dated by the earlier clock.
 */
export function dateEvents(signal: AbortSignal) {
  const listening = { capture: true, passive: true, signal }
  const lead = () => Date.now() - performance.now()
  let longestLead = lead()
  function setBackBy() {
    const now = lead()
    longestLead = Math.max(longestLead, now)
    return longestLead - now
  }
  function date(event: Event) {
    const lag = setBackBy()
    if (lag > 10) Object.assign(event, { _vts: Date.now() + lag }) // less is the rounding of the two clocks
  }
  for (const type of types) addEventListener(type, date, listening)
  // Whoever sets the clock leaves the app for it.
  document.addEventListener('visibilitychange', setBackBy, listening)
}
