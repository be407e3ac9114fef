import { installed } from './native'
import { isText, listOf } from './shape'
import { storage } from './storage'

/*
 * The browser's history under the page stack. The state of each entry has `at`, its place: 1 is the first page, and 0 an
 * entry before it, where a back press on the first page arrives. `kit/pages` follows what the user does in the history;
 * here is what the app itself does there.
 */

/* ---- going back ---- */

/** Set while the app is going back: hears each `popstate`. */
let onOwnStep: (() => void) | undefined

const stepBack = (steps: number) =>
  new Promise<boolean>(done => {
    const target: number = history.state.at - steps
    const { navigation } = window as { navigation?: Navigation }
    const entry = navigation?.entries()[navigation.currentEntry!.index - steps]
    // A web page in a frame adds its own entries to the same history. The Navigation API lists only ours. Without it, a
    // step that moves just the frame calls for another: the frame loads, or nothing happens.
    const hasFrame = !entry && !!document.querySelector('iframe')
    let nextStep: number | undefined
    function step() {
      clearTimeout(nextStep)
      if (hasFrame) nextStep = window.setTimeout(step, 300)
      if (entry) navigation!.traverseTo(entry.key)
      else history.go(target - history.state.at)
    }
    const onLoad = (event: Event) => event.target instanceof HTMLIFrameElement && step()
    if (hasFrame) document.addEventListener('load', onLoad, true)

    function end(hasArrived: boolean) {
      clearTimeout(nextStep)
      clearTimeout(lost)
      document.removeEventListener('load', onLoad, true)
      onOwnStep = undefined
      done(hasArrived)
    }
    // The entry can only be missing from a full history; otherwise allow for a slow phone.
    const lost = setTimeout(end, history.length < 50 ? 10_000 : 1000, false)
    onOwnStep = () => (history.state.at === target ? end(true) : step())
    step()
  })

/** False if the entry is gone, since browsers keep only about fifty. The history is then at its first entry. */
export async function goBackInHistory(steps: number) {
  if (await stepBack(steps)) return true
  while (await stepBack(1));
  return false
}

/* ---- returning after a back press that keeps its page ---- */

let returning: Promise<void> | undefined
let onReturned: (() => void) | undefined

/** Leads the browser back to the entry of the page that stays, which it has left already. */
export function undoBackPress(steps: number) {
  returning = new Promise(done => {
    onReturned = done
    setTimeout(done, 1000) // a page that opens meanwhile cancels the return
  })
  history.go(steps)
}
/** Await it before a change of the history: until then the browser may be at an entry below that of the top page. */
export const backPressUndone = () => returning

/** Call it for each `popstate`. True: the app itself is going back, so there is nothing to follow. */
export function handleOwnStep() {
  onReturned?.()
  if (!onOwnStep) return false
  onOwnStep()
  return true
}

/* ---- the start ---- */

declare module './storage' {
  interface Stored {
    /** The addresses of the installed app's open pages, from the lowest. */
    openPages: string[]
  }
}
const openPages: string[] = []

export function noteOpenPages(pages: { at: number; hash: string }[]) {
  for (const { at, hash } of pages) openPages[at - 1] = hash
  openPages.length = pages.at(-1)!.at
  storage.set('openPages', openPages)
}

/**
 * Makes the entries of a new history. A phone ends the app behind the camera, and it comes back at the page that was open,
 * but without its history. The pages below get their entries again: one of them may wait for what this page hands back.
 */
export function startHistory() {
  if (history.state?.at) return // after a reload
  const last = (installed && storage.get('openPages', listOf(isText))) || []
  if (last.at(-1) === location.hash) openPages.push(...last)
  history.replaceState({ at: 0 }, '')
  for (const [index, hash] of (openPages.length ? openPages : [location.hash]).entries())
    history.pushState({ at: index + 1 }, '', hash)
}
