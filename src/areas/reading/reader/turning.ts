import { useTimeoutFn } from '@vueuse/core'
import { onScopeDispose, reactive, ref, shallowRef } from 'vue'

/** Forward or back. */
export type Step = 1 | -1

/** What the turning needs to know of the book. */
export interface Pages {
  /** On the first page of the first chapter, where turning back closes the book. */
  isAtStart: () => boolean
  /** "pending": the page's chapter isn't there yet, or isn't measured. */
  way: (step: Step) => 'open' | 'pending' | 'blocked'
  /** Settles when a pending way has become as clear as it will. */
  prepare: (step: Step) => Promise<unknown>
  onBlocked: (step: Step) => unknown
  turn: (step: Step) => unknown
}

/** In seconds. The commit cuts the slide short, so its easing must have nearly arrived by then. */
export const turnPageTime = 0.5
const commitDelay = 200
/** A finger that moves fewer px than this is tapping. */
const tapTolerance = 6

export type Turning = ReturnType<typeof useTurning>

/**
 * Turns pages after a finger. Each `…Translate` is a layer's offset in page widths: 0 is in place, -1 is off the left
 * edge. Positions are in the page's own px.
 */
export function useTurning(pages: Pages, { width, onCover }: { width: () => number; onCover: boolean }) {
  const isCover = ref(onCover)
  const coverTranslate = ref(onCover ? 0 : -1)
  const preTranslate = ref(-1)
  const curTranslate = ref(0)
  const showAnimation = ref(false)
  const showShadow = ref(false)
  /** The sum of all committed steps. */
  const turned = ref(0)
  /** A released turn that waits for its chapter. */
  const waiting = shallowRef<{ step: Step }>()
  onScopeDispose(() => (waiting.value = undefined))

  let due: (() => unknown) | undefined
  const timer = useTimeoutFn(commit, commitDelay, { immediate: false })
  function commit() {
    timer.stop()
    due?.()
    due = undefined
    showAnimation.value = showShadow.value = false
    preTranslate.value = -1
    curTranslate.value = 0
  }
  function commitSoon(change?: () => unknown) {
    showAnimation.value = true
    due = change
    timer.start()
  }

  function slideCover(isClosed: boolean) {
    coverTranslate.value = isClosed ? 0 : -1
    commitSoon(() => (isCover.value = isClosed))
  }
  function slidePage(step: Step) {
    showShadow.value = true
    if (step === 1) {
      isCover.value = false
      curTranslate.value = -1
    } else preTranslate.value = 0
    commitSoon(() => {
      turned.value += step
      pages.turn(step)
    })
  }
  function springBack(coverAt: number) {
    coverTranslate.value = coverAt
    preTranslate.value = -1
    curTranslate.value = 0
    commitSoon()
  }
  async function turnWhenReady(step: Step) {
    const mine = (waiting.value = { step })
    await pages.prepare(step)
    if (waiting.value !== mine) return
    waiting.value = undefined
    const way = pages.way(step)
    if (way === 'open') slidePage(step)
    if (way === 'blocked') pages.onBlocked(step)
  }

  /** `heading` is the direction of the last move. */
  let touch: { startX: number; x: number; heading?: Step; isOnCover: boolean } | undefined

  function touchStart(x: number) {
    commit() // the turn that is due comes first, so that the guards see the page that the user sees
    waiting.value = undefined
    touch = { startX: x, x, isOnCover: coverTranslate.value === 0 }
  }

  /** True once the touch is a drag. */
  function touchMove(x: number) {
    if (!touch || (!touch.heading && Math.abs(x - touch.startX) < tapTolerance)) return false
    if (x !== touch.x) touch.heading = x < touch.x ? 1 : -1
    touch.x = x
    showShadow.value = true
    const shift = Math.max(-1, Math.min(1, (x - touch.startX) / width()))
    const [forward, back] = [Math.min(0, shift), Math.max(0, shift) - 1]
    if (touch.isOnCover) {
      coverTranslate.value = forward
      return true
    }
    const step = shift < 0 ? 1 : -1
    const isClosing = step === -1 && pages.isAtStart()
    const isBlocked = !isClosing && pages.way(step) === 'blocked'
    if (isClosing) isCover.value = true
    if (isBlocked) pages.onBlocked(step)
    coverTranslate.value = isClosing ? back : -1
    preTranslate.value = isClosing || isBlocked ? -1 : back
    curTranslate.value = isBlocked ? 0 : forward
    return true
  }

  /** A drag turns if its last move still led away from its start. */
  function touchEnd(isCancelled: boolean) {
    const ended = touch
    touch = undefined
    if (!ended?.heading) return
    const { startX, x, heading: step, isOnCover } = ended
    const isTurning = !isCancelled && Math.sign(startX - x) === step
    if (isOnCover) return isTurning && step === 1 ? slideCover(false) : springBack(0)
    if (!isTurning) return springBack(-1)
    if (step === -1 && pages.isAtStart()) return slideCover(true)
    const way = pages.way(step)
    if (way === 'open') return slidePage(step)
    springBack(-1)
    if (way === 'pending') void turnWhenReady(step)
  }

  /** For a jump: drops whatever turn is under way and takes the cover off at once. */
  function uncover() {
    due = touch = waiting.value = undefined
    commit()
    isCover.value = false
    coverTranslate.value = -1
  }

  return reactive({
    isCover,
    coverTranslate,
    preTranslate,
    curTranslate,
    showAnimation,
    showShadow,
    turned,
    waiting,
    touchStart,
    touchMove,
    touchEnd,
    uncover,
  })
}
