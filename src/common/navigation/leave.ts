import { shallowRef } from 'vue'
import { until } from '@vueuse/core'
import { replacePage, usePage, type Inputs } from '@/kit/pages'
import { expectPage } from '@/kit/prefetch'
import type { Route } from '@/routes'
import { useDelay } from '../app/timers'

/**
 * For a page that has done its work, such as creating an order, and must give way to another. The code of `next` loads
 * at once: what shows a payment's result has to open even if the network goes meanwhile.
 */
export function useLeave(next?: Route) {
  const page = usePage()
  if (next) expectPage(next)
  /** Set once the page is leaving. Call it to try again, since the next page's code may have failed to load. */
  const leaveAgain = shallowRef<() => Promise<void>>()

  /** Replaces the page. It waits while another page, such as a notice, is on top. */
  async function leave<R extends Route>(route: R, ...inputs: Inputs<R>) {
    leaveAgain.value = () => leave(route, ...inputs)
    await until(() => page.shown).toBe(true)
    await replacePage(route, ...inputs)
  }

  return { leave, leaveAgain }
}

/**
 * For an action that ends its page. `return finish(1000)` after the toast of its success leaves time to read that, then
 * closes the page or runs `next`. Give the `useSubmit` the option `once`: its button stays busy until then, and a back
 * press no longer asks about unsaved input.
 */
export function useFinish() {
  const delay = useDelay()
  const { close } = usePage()
  return (ms: number, next: () => unknown = close) => {
    delay(ms, next)
    return true
  }
}
