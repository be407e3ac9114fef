import { openChannel } from './common/app/channel'
import { listenForPushes } from './common/app/push'
import { TXIM } from './common/tim'
import { request } from './config/request'
import { settings } from './config/settings'
import { toast } from './kit/dialogs'
import { storage } from './kit/storage'

declare module '@/kit/storage' {
  interface Stored {
    /** The home tab's start screen is still to come. */
    guideShow: boolean
    /** These have been shown since the app started. */
    billNoticeToast: boolean
    signNoticeToast: boolean
    activityFormJump: boolean
  }
}

/** Once per start. What it begins goes on by itself, and no failure of it stops the app. */
export function launch() {
  storage.set('isStop', false)
  if (settings.test) toast('当前为测试环境')
  storage.set('guideShow', true)
  storage.set('billNoticeToast', false)
  storage.set('signNoticeToast', false)
  storage.set('activityFormJump', false)
  void TXIM.login()
  // A guest's first login finds the chat client there; the first screen doesn't wait for it.
  setTimeout(() => import('./common/im/chatEvents').catch(() => {}), 1000)
  document.addEventListener('visibilitychange', () => document.hidden && void TXIM.getChatDot())
  listenForPushes()
  // A browser's window doesn't turn, and says so.
  screen.orientation?.lock?.('portrait-primary').catch(() => {})
  void request('user/systemViewUpdate')
  void openChannel()
}
