import { shallowReactive, watchEffect } from 'vue'
import type { Route } from '../routes'
import { parseAddress } from './pages'
import { loadView } from './views'

const expected = shallowReactive(new Set<Route>())

/** For the page that most people open next: its code loads as soon as the phone is idle. */
export const expectPage = (route: Route) => void expected.add(route)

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

/**
 * Loads expected pages, and the page that an element names in `data-to` when a finger comes down on it: that is some 100 ms
 * before the click. `build/linkTargets.ts` writes most of these attributes; the main menus, whose pages come from a table,
 * have theirs in the template.
 */
export function startPrefetching() {
  watchEffect(() => {
    for (const route of expected) if (!prefetched.has(route)) whenIdle(() => prefetch(route))
  })
  addEventListener('pointerdown', ({ target }) => {
    const address = (target as Element).closest('[data-to]')?.getAttribute('data-to')
    const route = address && parseAddress(address)?.route
    if (route) prefetch(route)
  })
}
