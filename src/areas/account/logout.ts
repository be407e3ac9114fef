import { promiseTimeout } from '@vueuse/core'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { restartApp } from '@/kit/device'
import { loading } from '@/kit/dialogs'
import { isText } from '@/kit/shape'
import { storage } from '@/kit/storage'

declare module '@/config/request' {
  interface Api {
    'user/logout': {}
    /** This phone gets no more pushes. */
    'getui/unbind': { send: { cid: string } }
  }
}

/** The host ends the login and the pushes, the phone forgets everything, and the app starts anew. */
export async function logOut() {
  const done = loading('')
  try {
    await request('user/logout', {}, { isLogin: 2, changesLogin: true }).catch(leaveAnyway)
    const cid = storage.get('clientid', isText)
    if (cid)
      await Promise.race([
        request('getui/unbind', { cid }, { isLogin: 2, changesLogin: true }).catch(() => {}),
        promiseTimeout(1000),
      ])
    session.end({ clearStorage: true })
    await restartApp()
  } finally {
    done()
  }
}

/** Whatever the host answered, also that it knows no such login. */
function leaveAnyway(error: unknown) {
  if (!(error instanceof Unanswered) || error.unsent || error.why === 'failed') throw error
}
