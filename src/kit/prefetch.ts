import type { Route } from '../routes'
import { parseAddress } from './pages'
import { loadView } from './views'

const prefetched = new Set<Route>()

function prefetch(route: Route) {
  // A browser remembers a failed import, and would refuse the page even when the network is back.
  if (prefetched.has(route) || !navigator.onLine) return
  prefetched.add(route)
  loadView(route).catch(() => {})
}

/** Safari has no idle callbacks. */
const whenIdle = (run: () => void) =>
  typeof requestIdleCallback === 'function' ? requestIdleCallback(run, { timeout: 500 }) : setTimeout(run, 100)

const expected = new Set<Route>()

/** For the page that most people open next: its code loads as soon as the phone is idle. */
export function expectPage(route: Route) {
  if (expected.has(route)) return
  expected.add(route)
  whenIdle(() => prefetch(route))
}

/**
 * A page starts loading when a finger comes down on an element whose `data-to` names it, some 100 ms before the click.
 * `build/linkTargets.ts` adds that attribute to most elements that open a page. Returns what ends it.
 */
export function prefetchOnTouch() {
  const touched = ({ target }: Event) => {
    const address = (target as Element).closest?.('[data-to]')?.getAttribute('data-to')
    const route = address && parseAddress(address)?.route
    if (route) prefetch(route)
  }
  addEventListener('pointerdown', touched, { capture: true, passive: true })
  return () => removeEventListener('pointerdown', touched, { capture: true })
}
