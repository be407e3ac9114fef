import { onScopeDispose } from 'vue'

/** A `setTimeout` whose timers end with the calling component. One that is set after that never runs. */
export function useDelay() {
  const pending = new Set<ReturnType<typeof setTimeout>>()
  let isGone = false
  onScopeDispose(() => {
    isGone = true
    for (const timer of pending) clearTimeout(timer)
  })
  return (ms: number, run: () => unknown) => {
    if (isGone) return
    const timer = setTimeout(() => {
      pending.delete(timer)
      run()
    }, ms)
    pending.add(timer)
  }
}

/** `useDelay` for async code. A wait that outlasts the calling component never ends. */
export function useWait() {
  const delay = useDelay()
  return (ms: number) => new Promise<void>(done => delay(ms, done))
}

/** How long to wait before connecting again, in ms: not at all, then 1, 2, 4 … 30 s. */
export const reconnectDelay = (failures: number) => failures && Math.min(30, 2 ** (failures - 1)) * 1000

/**
 * Runs at the first call, then at most once per `ms`, the last time after the last call. VueUse's `useThrottleFn` goes
 * by the phone's time of day, and stops when somebody sets that back.
 */
export function throttle(run: () => unknown, ms: number) {
  let ranAt = -Infinity
  let timer: ReturnType<typeof setTimeout> | undefined
  function runNow() {
    timer = undefined
    ranAt = performance.now()
    run()
  }
  return () => {
    const wait = ranAt + ms - performance.now()
    if (wait <= 0 && !timer) runNow()
    else timer ??= setTimeout(runNow, wait)
  }
}
