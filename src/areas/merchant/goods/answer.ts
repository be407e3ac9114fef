import { useLeave } from '@/common/navigation/leave'
import { publish, type Events } from '@/kit/events'

/** For a sub-page that publishes its result and goes back. A second tap does neither again. */
export function useAnswer() {
  const { leaveBack } = useLeave()
  let hasAnswered = false
  return async <E extends keyof Events>(...result: Parameters<typeof publish<E>>) => {
    if (hasAnswered) return
    hasAnswered = true
    publish<E>(...result)
    await leaveBack()
  }
}
