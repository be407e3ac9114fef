import { shallowRef, toValue, type MaybeRefOrGetter } from 'vue'
import { request } from '@/config/request'
import { requireLogin, session } from '@/config/session'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { isQuiet } from '@/kit/quiet'
import { useSubmit } from '../data/submit'
import { comesToFront } from '../navigation/onTop'
import { sendWechatCard } from './outside'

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

interface Card {
  title: string
  image: string
  /** The mini program's page for a guest's card, which carries no code. Left out: a guest logs in first. */
  guestPath?: string
}

/** The mini program's page that follows a share code. */
export const cardPathOf = (shareCode: string) => `/pages/tabBar/index?codeNew=${shareCode}`

/** The code that binds whoever follows a share to the user who sent it. */
export function useShareCode(subject: MaybeRefOrGetter<ShareCodeRequest>) {
  const page = usePage()
  const code = shallowRef<{ share_code: string; share_url: string }>()
  let pending: Promise<typeof code.value> | undefined

  /** The user has asked for a share, and waits for its code. */
  let isAwaited = false

  /** Asks the host, ahead of a share or anew. Undefined: refused, which the user is told unless it was asked `quietly`. */
  function read({ showsReason = false } = {}) {
    const isSilent = isQuiet()
    isAwaited = false
    const reading = getShareCode(toValue(subject))
      .then(reply => {
        if (reply.code === 200) return (code.value = reply.data)
        if (showsReason) toast(reply.msg)
        else if (!isSilent || isAwaited) toast('获取分享参数失败')
        return undefined
      })
      .finally(() => {
        if (pending === reading) pending = undefined
      })
    return (pending = reading)
  }

  /** Asks again after a failure, if no request is underway. */
  const retry = () => void (code.value || pending || read())

  /** The code for a share that the user has just asked for. Undefined: don't share. A guest logs in first. */
  async function need({ renew = false, showsReason = false } = {}) {
    if (!(await requireLogin())) return undefined
    if (code.value && !renew) return code.value
    const reading = (!renew && pending) || read({ showsReason })
    isAwaited = true
    const found = await reading.finally(loading())
    return (await comesToFront(page)) ? found : undefined
  }

  async function pathWithCode() {
    const found = await need()
    return found && cardPathOf(found.share_code)
  }

  /** Sends a mini-program card that carries the code to a WeChat chat. */
  const { submit: sendCard } = useSubmit(async ({ title, image, guestPath }: Card) => {
    const path = guestPath && !session.user ? guestPath : await pathWithCode()
    if (path) await sendWechatCard({ title, image, path })
  })

  return { code, read, retry, need, sendCard }
}
