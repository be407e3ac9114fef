import { Popup } from 'vant/es/popup'
import { createApp } from 'vue'
import App from './App.vue'
import { TXIM } from './common/tim'
import { Unanswered } from './config/request'
import { ignoreStrayTaps } from './kit/doubleTap'
import { edgeSwipe } from './kit/edgeSwipe'
import { startPages, stopPages } from './kit/pages'
import { launch } from './launch'

// The back key closes every popup, not only dialogs and sheets.
;(Popup as unknown as { props: Record<string, unknown> }).props.closeOnPopstate = { type: Boolean, default: true }

// An answer that never came is nobody's mistake: what stood after `await` just doesn't run.
addEventListener('unhandledrejection', event => {
  if (event.reason instanceof Unanswered) event.preventDefault()
})

/** The whole app, in an element. Returns what takes it away again. */
export function startPhone(where: Element) {
  const app = createApp(App)
  // What Vue caught goes on as the rejection that it was, so that there is one place that judges it.
  app.config.errorHandler = error => void Promise.reject(error)
  const endFingers = [edgeSwipe(), ignoreStrayTaps()]
  launch()
  let ended = false
  let mounted = false
  // What stands there, the launch screen, stays until there is a page.
  void startPages().then(() => {
    if (ended) return
    app.mount(where)
    mounted = true
  })
  return () => {
    ended = true
    if (mounted) app.unmount()
    for (const end of endFingers) end()
    stopPages()
    void TXIM.loginOut()
  }
}
