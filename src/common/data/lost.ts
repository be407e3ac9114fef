import { toast } from '@/kit/dialogs'
import { networkErrorText, Unanswered } from '@/kit/unanswered'

/**
 * Whether a call has ended without a usable answer. An answer that lacks what its reader needs counts too, since silence
 * would leave the page empty or have the user send again. That error is reported.
 */
export function isLost(error: unknown) {
  if (error instanceof Unanswered) return error.why === 'failed'
  reportError(error)
  return true
}

/** For the `catch` around a request outside `useSubmit`. */
export function toastIfLost(error: unknown) {
  if (isLost(error)) toast(networkErrorText)
}
