import { useEventListener } from '@vueuse/core'
import { computed, watchPostEffect } from 'vue'
import { keepScreenOn } from './device'

let holders = 0
/** Tells the phone. One that can't do it only dims its screen. */
export const applyAwake = () => void keepScreenOn(holders > 0).catch(() => {})

/** Returns the function that lets the screen turn off again, unless something else still needs it. */
function holdAwake() {
  if (holders++ === 0) applyAwake()
  return () => {
    if (--holders === 0) applyAwake()
  }
}

/** Keeps the screen on while `isNeeded`, or without it until the page closes. */
export function useKeepAwake(isNeeded = () => true) {
  const needed = computed(isNeeded)
  watchPostEffect(onCleanup => void (needed.value && onCleanup(holdAwake())))
  // A browser drops the lock whenever the app is hidden.
  useEventListener(document, 'visibilitychange', () => document.visibilityState === 'visible' && applyAwake())
}

/** For uploads and downloads: an iPhone that locks itself after half a minute breaks them off. */
export const awakeWhile = <T>(work: Promise<T>) => work.finally(holdAwake())
