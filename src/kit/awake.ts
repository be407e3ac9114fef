import { useEventListener } from '@vueuse/core'
import { onScopeDispose, watch } from 'vue'
import { keepScreenOn } from './device'

let holders = 0
// A phone that can't do it only dims its screen.
const apply = () => void keepScreenOn(holders > 0).catch(() => {})

/** Returns the function that lets the screen turn off again, unless something else still needs it. */
function holdAwake() {
  if (holders++ === 0) apply()
  return () => {
    if (--holders === 0) apply()
  }
}

/** Keeps the screen on while `isNeeded`, or without it until the page closes. */
export function useKeepAwake(isNeeded = () => true) {
  let release: (() => void) | undefined
  function stop() {
    release?.()
    release = undefined
  }
  watch(isNeeded, needed => (needed ? (release = holdAwake()) : stop()), { immediate: true })
  onScopeDispose(stop)
  // A browser drops the lock whenever the app is hidden.
  useEventListener(document, 'visibilitychange', () => document.visibilityState === 'visible' && apply())
}

/** For uploads and downloads: an iPhone that locks itself after half a minute breaks them off. */
export const awakeWhile = <T>(work: Promise<T>) => work.finally(holdAwake())
