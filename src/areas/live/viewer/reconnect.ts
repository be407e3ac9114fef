import { ref } from 'vue'
import { useWait } from '@/common/app/timers'
import { request, Unanswered, type Id } from '@/config/request'
import { lostAfterMs } from '@/kit/live/timeouts'
import { quietly } from '@/kit/quiet'

// In ms.
const answersWithin = 5000
const retryAfter = 3000

/**
 * A stream stays away when the live has ended, but also when this phone has no network, and only the host's answer tells
 * them apart. `reconnect` runs once the host can be reached again.
 */
export function useReconnect(liveId: Id, reconnect: () => unknown) {
  const isReconnecting = ref(false)
  const wait = useWait()

  /** Whether the host has the live running. Undefined: it can't be reached. */
  const readState = () =>
    quietly(() => request('live_new/show', { live_id: liveId }, { isReturn: 1 })).then(
      ({ code }) => code === 200,
      (error: unknown) =>
        error instanceof Unanswered && error.why !== 'failed' && error.why !== 'offline' ? false : undefined,
    )
  const isRunning = () => Promise.race([readState(), wait(answersWithin).then(() => undefined)])

  let retriedAt = -Infinity
  /** False if the last retry has brought nothing. */
  function mayRetry() {
    const now = performance.now()
    const isFirst = now - retriedAt > 2 * lostAfterMs
    if (isFirst) retriedAt = now
    return isFirst
  }

  /**
   * Runs `end` unless this phone has lost its network. A player that was `lost` is tried once more while the live is
   * running: the network may have come back just after it had given up.
   */
  async function endIfReachable(end: () => unknown, { lost = false } = {}) {
    if (isReconnecting.value) return
    const state = await isRunning()
    if (state !== undefined) return void (lost && state && mayRetry() ? reconnect() : end())
    isReconnecting.value = true
    do await wait(retryAfter)
    while ((await isRunning()) === undefined)
    isReconnecting.value = false
    reconnect()
  }
  return { isReconnecting, endIfReachable }
}
