import { createEventHook, promiseTimeout } from '@vueuse/core'
import { watchEffect } from 'vue'
import { session } from '@/config/session'
import { onReturn, ownPage, stack, type Page } from '@/kit/pages'
import { slideEnd } from '@/kit/slide'

export interface CurrentOptions {
  /**
   * True: isn't read again when its page returns. For what fills a form, which would lose what was typed, for a read that
   * has an effect at the host, for what stays the same, and for a page that keeps its place and its choices. "perUser":
   * only after a login.
   */
  once?: boolean | 'perUser'
}

interface Source {
  /** Reads again without a sign of it. */
  refresh: () => unknown
  /** Grows with each read that the page starts by itself. */
  reads: () => number
  /** When the data next changes by itself, in ms. */
  changesAt?: () => number | undefined
}

const missedChange = createEventHook<void>()
/**
 * Call this when an action of `page` ends. The page on top is read again if the action's own page has closed by then, or if
 * the host has refused it: somebody may have changed the state on another phone.
 */
export function reportActionEnd(page: Page, isRefused: boolean) {
  if (isRefused || !stack.includes(page)) void missedChange.trigger()
}

const news = createEventHook<void>()
/** For what `readNews` should also read again, besides the records and lists of the page on top. */
export const onNews = news.on
/** Reads the page on top again without a sign of it. */
export function readNews() {
  void news.trigger()
  void missedChange.trigger()
}
/** The host will learn later what the app knows: for three minutes it is asked now and then. */
export function awaitNews() {
  for (const seconds of [2, 6, 15, 35, 75, 180]) setTimeout(readNews, seconds * 1000)
}

const DAY_MS = 86_400_000
/** The host's day begins at midnight in China, wherever the phone is. */
const OFFSET_MS = 8 * 3_600_000
const nextMidnight = (now: number) => (Math.floor((now + OFFSET_MS) / DAY_MS) + 1) * DAY_MS - OFFSET_MS
/** The host's clock may be a little behind the phone's. */
const LAG_MS = 2000

/**
 * Refreshes what a page has read when it returns to the top, and while it is there: at midnight, at `changesAt`, and when
 * an action ends whose outcome the page may have missed.
 */
export function keepCurrent({ refresh, reads, changesAt = () => undefined }: Source, { once }: CurrentOptions) {
  const page = ownPage()
  if (!page || once === true) return
  const refreshShown = () => void (page.shown && reads() && refresh())

  let reader = session.user?.id
  let isReturning = false
  onReturn(async () => {
    const before = reads()
    const isSameUser = reader === session.user?.id
    reader = session.user?.id
    if (once && isSameUser) return
    isReturning = true
    await slideEnd() // so that the slide stays smooth
    await promiseTimeout(0) // an action that has closed its page ends now
    isReturning = false
    if (reads() === before) refreshShown() // else the page has read it by itself
  })
  if (!once) missedChange.on(() => isReturning || refreshShown())

  watchEffect(onCleanup => {
    if (!page.shown) return
    let timer: ReturnType<typeof setTimeout>
    function wait() {
      const now = Date.now()
      const due = changesAt() ?? 0
      const next = Math.min(nextMidnight(now), due > now ? due : Infinity)
      const turn = () => {
        refreshShown()
        wait()
      }
      timer = setTimeout(turn, next + LAG_MS - now)
    }
    wait()
    onCleanup(() => clearTimeout(timer))
  })
}

/** Whether two replies or drafts hold the same. Where one is the host's and one the user's, ask `meansSame`. */
export const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
