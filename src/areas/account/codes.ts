import type { CodeEvent } from '@/common/account/api'
import { useCode } from '@/common/account/verification'
import { toast } from '@/kit/dialogs'

/** Sends verification codes for a form. Its toasts last `ms`. */
export function useFormCode(event: CodeEvent, { ms }: { ms?: number } = {}) {
  const { seconds, send, stop } = useCode(event, { ms })
  /** If the account has a `problem`, that is shown and nothing is sent. */
  async function ask(account: string, problem?: string) {
    if (seconds.value) return toast(`请${seconds.value}秒后再试`, { ms })
    if (problem) return toast(problem, { ms })
    if (await send(account)) toast('验证码发送成功，请注意查收', { ms })
  }
  return { seconds, ask, stop }
}
