import { ref } from 'vue'
import { useWait } from '@/common/app/timers'
import { request, Unanswered, type Id } from '@/config/request'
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

  const hasAnswered = () =>
    quietly(() => request('live_new/show', { live_id: liveId }, { isReturn: 1 })).then(
      () => true,
      (error: unknown) => error instanceof Unanswered && error.why !== 'failed' && error.why !== 'offline',
    )
  const reachesHost = () => Promise.race([hasAnswered(), wait(answersWithin).then(() => false)])

  /** Runs `end` unless this phone has lost its network. */
  async function endIfReachable(end: () => unknown) {
    if (isReconnecting.value) return
    if (await reachesHost()) return void end()
    isReconnecting.value = true
    do await wait(retryAfter)
    while (!(await reachesHost()))
    isReconnecting.value = false
    reconnect()
  }
  return { isReconnecting, endIfReachable }
}
