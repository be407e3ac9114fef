import { onScopeDispose, ref } from 'vue'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { toastIfLost } from '../data/lost'
import type { CodeEvent, VerifiedAccount } from './api'
import { isEmail } from './formats'

/** Sends a verification code by e-mail or SMS, depending on the account. */
export const getCode = ({ account, event }: { account: string; event: CodeEvent }) =>
  isEmail(account) ? request('ems/send', { email: account, event }) : request('Sms/send', { mobile: account, event })

export const verified = (account: string, event: CodeEvent, captcha: string): VerifiedAccount => ({
  mobile: account,
  email: account,
  event,
  captcha,
})
export const checkCode = (sent: VerifiedAccount) =>
  request(isEmail(sent.mobile) ? 'ems/check' : 'Sms/check', sent, { isReturn: 1 })

interface CodeOptions {
  /** How long a refusal's toast lasts. */
  ms?: number
  /** The countdown runs from 59 once the code has been sent, instead of from 60 at the tap. */
  countsFromReply?: boolean
}

/** Sends verification codes, with a countdown. No other can be requested until `seconds` is 0. */
export function useCode(event: CodeEvent, { ms, countsFromReply }: CodeOptions = {}) {
  const seconds = ref(0)
  let isSending = false
  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => {
    clearInterval(timer)
    seconds.value = 0
  }
  onScopeDispose(stop)
  function countDown(from: number) {
    seconds.value = from
    timer = setInterval(() => --seconds.value || stop(), 1000)
  }

  /** True if the code was sent. */
  async function send(account: string): Promise<boolean> {
    if (seconds.value || isSending) return false
    if (countsFromReply) isSending = true
    else countDown(60)
    try {
      const { code, msg } = await getCode({ account, event })
      if (code === 200) {
        if (countsFromReply) countDown(59)
        return true
      }
      toast(msg, { ms })
    } catch (error) {
      toastIfLost(error)
    } finally {
      isSending = false
    }
    stop()
    return false
  }
  return { seconds, send, stop }
}
