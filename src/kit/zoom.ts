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

/**
 * A zoomed element's box comes in px of the screen, as a finger's place does. iPhones, and Android's web views before
 * 128, give it in the element's own px instead, which misleads every control, chart and map that compares the two.
 */
export function measureInScreenPx() {
  const probe = document.createElement('div')
  probe.style.cssText = 'position: absolute; width: 1px; zoom: 2'
  document.body.append(probe)
  const isInOwnPx = probe.getBoundingClientRect().width === 1
  probe.remove()
  if (!isInOwnPx) return

  const enlarge = ({ x, y, width, height }: DOMRect, zoom: number) =>
    new DOMRect(x * zoom, y * zoom, width * zoom, height * zoom)
  function correct<T extends Element | Range>(type: { prototype: T }, elementOf: (measured: T) => Element) {
    const { getBoundingClientRect, getClientRects } = type.prototype
    type.prototype.getBoundingClientRect = function (this: T) {
      return enlarge(getBoundingClientRect.call(this), zoomOf(elementOf(this)))
    }
    type.prototype.getClientRects = function (this: T) {
      const zoom = zoomOf(elementOf(this))
      return Array.from(getClientRects.call(this), box => enlarge(box, zoom)) as unknown as DOMRectList
    }
  }
  correct(Element, element => element)
  correct(Range, ({ commonAncestorContainer: node }) => (node instanceof Element ? node : node.parentElement!))
}
