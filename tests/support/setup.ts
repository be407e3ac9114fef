// Runs before every test file.
import nodeConsole from 'node:console'
import { configure } from '@testing-library/dom'
import { beforeEach, vi } from 'vitest'
import './live'
import { checkLogs, recordLog } from './logs'
import './virtualLists'
import { until } from './wait'

// happy-dom reports what an event listener throws to Node's own console.
console.warn = console.error = nodeConsole.error = recordLog
// happy-dom lacks it.
globalThis.reportError = recordLog

// The libraries give up after one second of wall time, which a loaded machine can spend compiling a single page.
// `until` adds 20 ms for each of theirs: it waits twenty times, and in the second half for the modules too.
configure({ asyncWrapper: wait => until(wait, 400) })
vi.waitFor = (check, options) => {
  const timeout = typeof options === 'number' ? options : options?.timeout
  return until(
    () => {
      if (vi.isFakeTimers()) vi.advanceTimersByTime(50)
      return check()
    },
    Math.max(timeout ?? 0, 5000),
  )
}

// The app's services never stop their timers, as they live as long as the app. Here they end with their test.
const timers = new Set<NodeJS.Timeout>()
const { clearTimeout } = globalThis
for (const name of ['setTimeout', 'setInterval'] as const)
  globalThis[name] = new Proxy(globalThis[name], {
    apply(start, self, args) {
      const timer = Reflect.apply(start, self, args)
      timers.add(timer)
      return timer
    },
  }) as typeof setTimeout

// Registered first, so it runs last: after the app has been closed.
beforeEach(({ onTestFinished }) =>
  onTestFinished(() => {
    vi.useRealTimers()
    for (const timer of timers) clearTimeout(timer)
    timers.clear()
    checkLogs()
  }),
)
