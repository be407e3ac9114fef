import { onScopeDispose, ref } from 'vue'
import { request } from '@/config/request'
import type { CodeEvent, VerifiedAccount } from '@/areas/account/api'
import { actionSheet, toast } from '@/kit/dialogs'
import { toastIfLost } from '../data/lost'
import { requestPermissions } from '../device/permissions'

/* Helpers that most areas need. The requests return the whole reply, so check `code`. */

export const ismobile = (text: string) => /^1\d{10}$/.test(text)
export const isEmail = (text: string) => /^[A-Za-z0-9]+([_.][A-Za-z0-9]+)*@([A-Za-z0-9-]+\.)+[A-Za-z]{2,6}$/.test(text)
export const accountType = (text: string) => (ismobile(text) ? 'mobile' : isEmail(text) ? 'email' : '')

export interface ShareCodeRequest {
  /** The id of what is shared, and its kind. */
  key: string | number
  source: string
  /** JSON that comes back to whoever binds the code. */
  ext?: string
  method?: 'GET' | 'POST'
}
export const getShareCode = ({ key, source, ext, method = 'GET' }: ShareCodeRequest) =>
  request('share/url', { source_key: key, source, ext }, { method, isReturn: 1 })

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

/** 12345 → "1.23万" */
export const formateNum = (n: number) =>
  n >= 1e8 ? `${(n / 1e8).toFixed(2)}亿` : n >= 1e4 ? `${(n / 1e4).toFixed(2)}万` : n

export type PictureSource = 'camera' | 'album'

/** Asks for the picture's source, but for no permission. Undefined if cancelled. */
export const askSource = async (labels = ['拍摄', '从相册选择']): Promise<PictureSource | undefined> =>
  (['camera', 'album'] as const)[(await actionSheet(labels)) ?? -1]

/** Asks for the picture's source and its permission. Undefined if cancelled or the permission is denied. */
export async function chooseImg(ask: () => Promise<PictureSource | undefined> = askSource) {
  const source = await ask()
  if (!source) return undefined
  const granted = await requestPermissions(
    `android.permission.${source === 'camera' ? 'CAMERA' : 'READ_EXTERNAL_STORAGE'}`,
  )
  return granted === 'granted' ? source : undefined
}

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
