import { vi } from 'vitest'

// Taken at load: a test may replace them with fake ones later.
const { setTimeout, clearTimeout, performance } = globalThis

const interval = 20
const sleep = (ms: number) => new Promise(done => setTimeout(done, ms))

/** Resolves at the next change of the document, or after one interval. */
const nextChange = () =>
  new Promise<void>(resolve => {
    const timer = setTimeout(done, interval)
    const observer = typeof document === 'undefined' ? undefined : new MutationObserver(done)
    observer?.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true })
    function done() {
      clearTimeout(timer)
      observer?.disconnect()
      resolve()
    }
  })

/**
 * Repeats `check` until it stops throwing. Time in which the process didn't get to run, or waited for a module to
 * compile, doesn't count: a loaded machine makes a test slow, not red.
 */
export async function until<T>(check: () => T | Promise<T>, patience = 5000): Promise<T> {
  for (let waited = 0; ;) {
    try {
      const result = await check()
      // A change wakes this loop between two microtasks of the app, where no user could act.
      if (waited) await sleep(0)
      return result
    } catch (error) {
      if (waited >= patience) throw error
    }
    const from = performance.now()
    await nextChange()
    waited += Math.min(Math.max(performance.now() - from, 1), interval)
    if (waited > patience / 2) await vi.dynamicImportSettled()
  }
}

let calls = 0
const activity = () => `${calls} ${document.body.textContent}`
/** Tells `settle` that a request or a socket frame is on its way. */
export const noteActivity = () => void calls++

/**
 * Waits until the app has nothing left to do at once: modules are loaded, the sandbox has answered (unless a preset
 * holds the reply back) and the screen stands. Use it before asserting that something did not happen.
 */
export async function settle() {
  // Bounded, because an animation never stops changing the screen.
  for (let quiet = 0, turns = 0; quiet < 3 && turns < 200; turns++) {
    const before = activity()
    await vi.dynamicImportSettled()
    await sleep(4)
    quiet = before === activity() ? quiet + 1 : 0
  }
}

/** Outlasts the 300 ms in which the API client drops a repeated call. */
export async function pause() {
  await settle()
  await sleep(300)
  await settle()
}
