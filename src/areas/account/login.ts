import { wsLogin } from '@/common/app/channel'
import { TXIM } from '@/common/tim'
import { request, Unanswered } from '@/config/request'
import { session, type LoginRecord } from '@/config/session'
import { pushId } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { closePage, remountPages, stack } from '@/kit/pages'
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

/** Completes any login: starts the session, closes the login page and resumes whatever waited for it. */
export async function finishLogin(user: LoginRecord, text?: string) {
  if (session.start(user)) remountPages(loginPage())
  wsLogin()
  if (!(await logInToChat())) return
  publish('update')
  if (text) toast(text)
  registerPhone().catch(error => console.warn('No pushes for this phone', error))
  await closePage(loginPage())
}

/**
 * False if the chat service refused the account, which the user has been told. A slow or unreachable service doesn't
 * block the login.
 */
const logInToChat = () =>
  Promise.race([
    TXIM.login().then(
      () => true,
      error => error instanceof Unanswered,
    ),
    new Promise<true>(done => setTimeout(done, 3000, true)),
  ])

async function registerPhone() {
  const cid = await pushId()
  storage.set('clientid', cid)
  await request('getui/update', { cid })
}

const loginPage = () => stack.findLast(({ route }) => route === 'pages/login/login')
