import { useDelay } from '@/common/app/timers'
import { toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'

/** The host's text about an action. A success may come without one, and an empty toast would speak of an error. */
export const outcomeText = (hasSucceeded: boolean, msg: string) => msg || (hasSucceeded ? '操作成功' : '')

/** Shows a success and goes back a second later. It returns true, which keeps a `useSubmit` with `once` busy. */
export function useFinish(toastMs = 1000) {
  const delay = useDelay()
  const { close } = usePage()
  return (msg: string) => {
    toast(outcomeText(true, msg), { ms: toastMs })
    delay(1000, close)
    return true
  }
}
