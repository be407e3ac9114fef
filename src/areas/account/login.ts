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
    /** Under this id the host sends pushes to the phone; logging out takes it back. */
    clientid: string
  }
}

/** The login record, if the host has logged somebody in. */
export const loggedIn = ({ code, data }: { code: number; data: { userinfo?: LoginRecord } | null }) =>
  code === 200 && data?.userinfo?.token ? data.userinfo : undefined

/** The end of every login: the user is back where he was, and whoever waited for him goes on. */
export async function finishLogin(user: LoginRecord, text?: string) {
  if (session.start(user)) remountPages(loginPage())
  wsLogin()
  if (!(await chatAdmits())) return
  publish('update')
  if (text) toast(text)
  registerPhone().catch(error => console.warn('No pushes for this phone', error))
  await closePage(loginPage())
}

/** False: the chat service refuses the account, and has said so. One that is slow or down logs him in later. */
const chatAdmits = () =>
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
