import { promiseTimeout } from '@vueuse/core'
import { request, Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { restartApp } from '@/kit/device'
import { loading } from '@/kit/dialogs'
import { isText } from '@/kit/shape'
import { storage } from '@/kit/storage'

/** Ends the login and the pushes at the host, clears the storage and restarts the app. */
export async function logOut() {
  const done = loading('')
  try {
    await request('user/logout', {}, { isLogin: 2, changesLogin: true }).catch(ignoreIfAnswered)
    const cid = storage.get('clientid', isText)
    if (cid)
      await Promise.race([
        request('getui/unbind', { cid }, { isLogin: 2, changesLogin: true }).catch(() => {}),
        promiseTimeout(1000),
      ])
    await session.end({ clearStorage: true })
    await restartApp()
  } finally {
    done()
  }
}

/** Any reply lets the logout go on, even one saying that the login is unknown. */
function ignoreIfAnswered(error: unknown) {
  if (!(error instanceof Unanswered) || error.unsent || error.why === 'failed') throw error
}
