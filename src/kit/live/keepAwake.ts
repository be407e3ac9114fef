import { useEventListener } from '@vueuse/core'
import { onScopeDispose } from 'vue'
import { keepScreenOn } from '../device'

let holders = 0
// A phone that can't do it only dims its screen.
const apply = () => void keepScreenOn(holders > 0).catch(() => {})

/** Keeps the screen on until the last page that asked for it has closed. */
export function useKeepAwake() {
  if (holders++ === 0) apply()
  // A browser drops the lock whenever the app is hidden.
  useEventListener(document, 'visibilitychange', () => document.visibilityState === 'visible' && apply())
  onScopeDispose(() => {
    if (--holders === 0) apply()
  })
}
