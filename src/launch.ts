import { openChannel } from './common/app/channel'
import { listenForPushes } from './common/app/push'
import { TXIM } from './common/tim'
import { request } from './config/request'
import { settings } from './config/settings'
import { toast } from './kit/dialogs'
import { appImplementations } from './kit/native'
import { storage } from './kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The home tab's splash picture hasn't been shown yet. */
    guideShow: boolean
    /** Whether these notices have been shown since launch. */
    billNoticeToast: boolean
    signNoticeToast: boolean
    activityFormJump: boolean
  }
}

/** Runs once per launch. Its tasks run in the background, and none can stop the app by failing. */
export function launch() {
  storage.set('isStop', false)
  if (settings.test) toast('当前为测试环境')
  storage.set('guideShow', true)
  storage.set('billNoticeToast', false)
  storage.set('signNoticeToast', false)
  storage.set('activityFormJump', false)
  void TXIM.login()
  // Preloads the chat client for a guest's first login, after the first screen.
  setTimeout(() => import('./common/im/chatEvents').catch(() => {}), 1000)
  document.addEventListener('visibilitychange', () => document.hidden && void TXIM.getChatDot())
  listenForPushes()
  appImplementations.choosePlace = async ({ near }) => (await import('./common/location/picker')).pickPlace(near)
  // Desktop browsers reject the lock.
  screen.orientation?.lock?.('portrait-primary').catch(() => {})
  void request('user/systemViewUpdate')
  void openChannel()
}
