import { createApp } from 'vue'
import App from './App.vue'
import { TXIM } from './common/tim'
import NoNetwork from './components/states/NoNetwork.vue'
import { Unanswered } from './config/request'
import { ignoreStrayTaps } from './kit/doubleTap'
import { dateEvents } from './kit/eventDates'
import { followTaps } from './kit/focus'
import { markMissingPictures } from './kit/missingPictures'
import { installed } from './kit/native'
import { startPages, stopPages } from './kit/pages'
import { running } from './kit/running'
import { measureInScreenPx } from './kit/zoom'
import { launch } from './launch'

// `Unanswered` is not a bug: the code after the `await` simply doesn't run.
addEventListener('unhandledrejection', event => {
  if (event.reason instanceof Unanswered) event.preventDefault()
})

/** They run as long as the app does. Each sees an event before those after it. `kit/beyondHome` has more. */
const inputServices = [dateEvents, ignoreStrayTaps, markMissingPictures, followTaps]

/** Starts the app in an element. Returns a function that stops it. */
export function startPhone(where: Element) {
  let app = createApp(App)
  // Rethrow Vue's errors as rejections, so that the listener above handles all of them.
  app.config.errorHandler = error => void Promise.reject(error)
  for (const start of inputServices) start(running.signal)
  measureInScreenPx()
  launch()
  let mounted = false
  // The launch screen in the element stays until the first page is ready.
  void startPages()
    .catch(error => {
      console.warn('The first page could not be loaded', error)
      app = createApp(NoNetwork, { onNetRefresh: () => location.reload() })
    })
    .then(() => {
      if (running.signal.aborted) return
      app.mount(where)
      mounted = true
      if (installed) void import('./kit/shell/installedApp').then(({ startInstalledApp }) => startInstalledApp())
    })
  return () => {
    if (mounted) app.unmount()
    running.abort()
    stopPages()
    void TXIM.loginOut()
  }
}
