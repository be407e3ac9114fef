import { computed, ref } from 'vue'
import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'

export interface SubmitOptions {
  /** The toast when no answer came. */
  lost?: string
  /** No answer came, so the host may have acted: read again whatever shows the result. */
  onLost?: () => unknown
}

/**
 * For what must not happen twice: pay, send, publish, withdraw. While one runs, further calls do nothing.
 * Give `busy` to the button. On a failure the form stays as it is and the user is told.
 */
export function useSubmit<Sent extends unknown[], Result>(
  send: (...sent: Sent) => Promise<Result>,
  { lost = '网络异常，请检查网络', onLost }: SubmitOptions = {},
) {
  const running = ref(false)
  async function submit(...sent: Sent): Promise<Result | undefined> {
    if (running.value) return undefined
    running.value = true
    try {
      return await send(...sent)
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (error.why === 'failed') {
        toast(lost)
        onLost?.()
      }
      return undefined
    } finally {
      running.value = false
    }
  }
  return { submit, busy: computed(() => running.value) }
}
