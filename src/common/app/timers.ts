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
