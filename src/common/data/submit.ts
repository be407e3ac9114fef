import { computed, ref } from 'vue'
import { Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'

export interface SubmitOptions {
  /** The toast when no answer came. */
  lost?: string
  /** No answer came, so the host may have acted: read again whatever shows the result. It counts as busy. */
  onLost?: () => unknown
  /** Once `send` has returned true it stays busy: for a page that is still shown for a moment after its success. */
  once?: boolean
}

/**
 * For actions that must not run twice: pay, send, publish, withdraw. Calls made while one is running do nothing. Bind
 * `busy` to the button. A lost reply is toasted, and the form keeps its state.
 */
export function useSubmit<Sent extends unknown[], Result>(
  send: (...sent: Sent) => Promise<Result>,
  { lost = '网络异常，请检查网络', onLost, once }: SubmitOptions = {},
) {
  const running = ref(false)
  async function submit(...sent: Sent): Promise<Result | undefined> {
    if (running.value) return undefined
    running.value = true
    let isFinal = false
    try {
      const result = await send(...sent)
      isFinal = !!once && result === true
      return result
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      if (error.why === 'failed') {
        toast(lost)
        await onLost?.()
      }
      return undefined
    } finally {
      running.value = isFinal
    }
  }
  return { submit, busy: computed(() => running.value) }
}
