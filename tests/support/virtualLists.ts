// A virtual list draws its rows once it is told sizes. Here each has room for a hundred; nothing else is measured.
const rowHeight = 50
const isRowContainer = (element: Element | null) => (element as HTMLElement | null)?.style.overflowAnchor === 'none'

class VirtualListObserver {
  private observed = new Set<Element>()
  constructor(private readonly report: (entries: { target: Element; contentRect: Partial<DOMRect> }[]) => void) {}

  observe(target: Element) {
    this.observed.add(target)
    queueMicrotask(() => {
      const isRow = isRowContainer(target.parentElement)
      if (!this.observed.has(target) || !(isRow || [...target.children].some(isRowContainer))) return
      if (isRow) Object.defineProperty(target, 'offsetParent', { value: target.parentElement, configurable: true })
      // Everything fits, so a browser would not scroll.
      else Object.defineProperty(target, 'scrollTop', { get: () => 0, set() {}, configurable: true })
      this.report([{ target, contentRect: { width: 390, height: isRow ? rowHeight : 100 * rowHeight } }])
    })
  }
  unobserve = (target: Element) => void this.observed.delete(target)
  disconnect = () => this.observed.clear()
}

Object.assign(globalThis, { ResizeObserver: VirtualListObserver })
