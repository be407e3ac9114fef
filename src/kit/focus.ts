/** Where people type: its focus would open the phone's keyboard. */
const fieldOf = (element: Element | null) => element?.closest('input, textarea, [contenteditable]')
export const focusedField = () => fieldOf(document.activeElement)

/** An iPhone gives a tapped button no focus, but the page or popup around it. */
let tapped: HTMLElement | null = null
export function followTaps(signal: AbortSignal) {
  addEventListener('click', ({ target }) => (tapped = (target as Element).closest<HTMLElement>('button, a')), {
    capture: true,
    signal,
  })
}
export const hasNoFocus = () => document.activeElement === document.body
export const lastFocus = () =>
  hasNoFocus() || document.activeElement!.contains(tapped) ? tapped : (document.activeElement as HTMLElement)

/** Leads a screen reader to an element, or else to the next one. Neither scrolls, nor opens the keyboard. */
export const focusOn = (...elements: (HTMLElement | null | undefined)[]) =>
  elements.find(element => element?.isConnected && !fieldOf(element))?.focus({ preventScroll: true })

const openers = new WeakMap<Element, HTMLElement | null>()

/** For a popup that has opened: a screen reader goes on there. */
export function takeFocus(popup: HTMLElement) {
  openers.set(popup, lastFocus())
  popup.focus({ preventScroll: true })
}
/** Gives the focus back to what has opened the popup, unless it has moved on. */
export function returnFocus(popup: HTMLElement) {
  if (hasNoFocus() || popup.contains(document.activeElement)) focusOn(openers.get(popup))
  openers.delete(popup)
}
