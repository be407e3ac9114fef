import { toast } from '@/kit/dialogs'
import { networkErrorText, Unanswered } from '@/kit/unanswered'

/** For the `catch` around a request outside `useSubmit`. Any error but `Unanswered` is thrown on. */
export function toastIfLost(error: unknown) {
  if (!(error instanceof Unanswered)) throw error
  if (error.why === 'failed') toast(networkErrorText)
}
