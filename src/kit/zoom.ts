// The font size zooms a page. A finger's place comes in px of the screen, lengths inside the page are in its own.

/** How much larger than its own px say an element is drawn. */
export const zoomOf = (element: Element) =>
  Number(element.closest<HTMLElement>('.unzoomed, main')?.style.getPropertyValue('--zoom')) || 1

/** Where a finger is in an element, in the element's own px. */
export function pointIn(element: Element, { clientX, clientY }: Pick<MouseEvent, 'clientX' | 'clientY'>) {
  const { left, top } = element.getBoundingClientRect()
  const zoom = zoomOf(element)
  return { x: (clientX - left) / zoom, y: (clientY - top) / zoom }
}
