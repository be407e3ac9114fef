import { focusedField } from './focus'
import { phone } from './native'

/** Whether the field lies outside the window, or under something that doesn't scroll with it, such as a foot bar. */
function isCovered(field: Element) {
  const { left, width, bottom } = field.getBoundingClientRect()
  if (bottom > innerHeight) return true
  let over = document.elementFromPoint(left + width / 2, bottom - 1)
  for (; over && !over.contains(field); over = over.parentElement)
    if (['sticky', 'fixed'].includes(getComputedStyle(over).position)) return true
  return false
}

/**
 * Keeps a focused field in view when the keyboard opens, and `--screen-height` at the window's height without it.
 */
export function followKeyboard(signal: AbortSignal) {
  // An iPhone would zoom in on a field with small text, and stay so. In Safari fingers can still zoom.
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (viewport && phone.platform === 'ios') viewport.content += ',maximum-scale=1'

  let width = 0
  function measure() {
    const field = focusedField()
    // While a field has the focus the height may lack the keyboard's; but a turned phone has another one altogether.
    if (!field || innerWidth !== width)
      document.documentElement.style.setProperty('--screen-height', `${innerHeight}px`)
    width = innerWidth
    // The browser has its own try first, which knows nothing of foot bars.
    if (field) requestAnimationFrame(() => isCovered(field) && field.scrollIntoView({ block: 'center' }))
  }
  measure()
  addEventListener('resize', measure, { signal })
}
