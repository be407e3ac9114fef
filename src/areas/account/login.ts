import { onScopeDispose } from 'vue'
import { wsLogin } from '@/common/app/channel'
import { bindGuestShareCode } from '@/common/share/binding'
import { TXIM } from '@/common/tim'
import { request, Unanswered } from '@/config/request'
import { session, type LoginRecord } from '@/config/session'
import { pushId } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { closePage, stack, startOver } from '@/kit/pages'
import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The phone's push id, unregistered at logout. */
    clientid: string
  }
}

/** The login record of a successful login reply. */
export const loggedIn = ({ code, data }: { code: number; data: { userinfo?: LoginRecord } | null }) =>
  code === 200 && data?.userinfo?.token ? data.userinfo : undefined

/** Wraps a page's login request: once the user has left the page, its reply has no effect. */
export function useUnlessLeft() {
  let isLeft = false
  onScopeDispose(() => (isLeft = true))
  return <Reply extends Promise<unknown>>(reply: Reply) =>
    reply.finally(() => {
      if (isLeft) throw new Unanswered('pageClosed')
    }) as Reply
}

/** Completes any login: starts the session, closes the login page and resumes whatever waited for it. */
export async function finishLogin(user: LoginRecord, text?: string) {
  const page = stack.findLast(({ route }) => route === 'pages/login/login')
  // The open pages show the last user's data, and even their addresses say what he was looking at.
  const isTakenOver = session.start(user)
  if (isTakenOver) await startOver()
  wsLogin()
  void bindGuestShareCode()
  const chatError = await TXIM.login().catch((error: unknown) => error)
  // Only a refused account ends the login, which the user has been told. Otherwise chat connects later.
  if ((chatError && !(chatError instanceof Unanswered)) || session.user?.id !== user.id) return
  publish('update')
  // The host's reason for giving no chat account stands there already.
  if (text && !(chatError instanceof Unanswered && chatError.why === 'refused')) toast(text)
  registerPhone(isTakenOver).catch(error => console.warn('No pushes for this phone', error))
  await closePage(page)
}

async function registerPhone(isTakenOver: boolean) {
  const cid = await pushId()
  storage.set('clientid', cid)
  // The last user, who never logged out, would still get his pushes on this phone.
  if (isTakenOver) await request('getui/unbind', { cid }, { isLogin: 2 }).catch(() => {})
  await request('getui/update', { cid })
}
