import { useTemplateRef } from 'vue'
import { isEmail, useCode } from '@/common/comjs'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import type { CodeEvent, VerifiedAccount } from './api'

/** Codes for the account in the row "account" of the page's `form`. */
export function useFormCode(event: CodeEvent, account: () => string) {
  const form = useTemplateRef<{ fits: (field: string) => Promise<boolean> }>('form')
  const { seconds, send } = useCode(event)
  async function ask() {
    if (seconds.value) return toast(`请${seconds.value}秒后再试`)
    if ((await form.value!.fits('account')) && (await send(account()))) toast('验证码发送成功，请注意查收')
  }
  return { form, seconds, ask }
}

export const verified = (account: string, event: CodeEvent, captcha: string): VerifiedAccount => ({
  mobile: account,
  email: account,
  event,
  captcha,
})
export const checkCode = (sent: VerifiedAccount) => request(isEmail(sent.mobile) ? 'ems/check' : 'Sms/check', sent)
