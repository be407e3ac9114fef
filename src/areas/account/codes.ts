import { useTemplateRef } from 'vue'
import { useCode } from '@/common/app/comjs'
import { toast } from '@/kit/dialogs'
import type { CodeEvent } from './api'

/** Sends verification codes to the account in the field "account" of the template ref `form`. */
export function useFormCode(event: CodeEvent, account: () => string) {
  const form = useTemplateRef<{ fits: (field: string) => Promise<boolean> }>('form')
  const { seconds, send } = useCode(event)
  async function ask() {
    if (seconds.value) return toast(`请${seconds.value}秒后再试`)
    if ((await form.value!.fits('account')) && (await send(account()))) toast('验证码发送成功，请注意查收')
  }
  return { form, seconds, ask }
}
