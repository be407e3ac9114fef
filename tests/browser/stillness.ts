// Tells when the app has finished with what it was doing, however slow the machine is.
import type { Locator, Page, Request, WebSocket } from 'playwright-core'
import { expect } from 'vitest'

interface Touch {
  x: number
  y: number
  target: Element
  at: number
}
declare global {
  interface Window {
    touches: Touch[]
  }
}

// In ms: how long the app ignores input by design.
const ignoredFor = {
  doubleTap: 300,
  movedRows: 500,
  repeatedRequest: 300,
  repeatedTap: 1100,
  changedLayers: 500,
  endedAction: 500,
}

interface Traffic {
  /** The names of what has been asked and not yet answered. */
  pending: Map<unknown, string>
  /** Rises with every question and answer. */
  changes: number
  lastCallAt: number
}
const traffics = new WeakMap<Page, Traffic>()

const isCall = (path: string) => /^\/(api|business)\//.test(path)
/** Pictures and streams don't count: they have their size before they load, and a stream never ends. */
const isAwaited = (path: string) =>
  isCall(path) || /^\/(assets\/.*\.js$|store|map\/reverse|sandbox\/phone\/(ask|answer))/.test(path)

/** Follows the page's requests, chat calls and touches. Must run before the app opens. */
export async function watchActivity(page: Page) {
  const traffic: Traffic = { pending: new Map(), changes: 0, lastCallAt: 0 }
  traffics.set(page, traffic)
  function begin(key: unknown, name: string) {
    traffic.pending.set(key, name)
    traffic.changes++
  }
  function end(key: unknown) {
    if (traffic.pending.delete(key)) traffic.changes++
  }
  function followRequest(request: Request) {
    const { pathname } = new URL(request.url())
    if (isCall(pathname)) traffic.lastCallAt = Date.now()
    if (isAwaited(pathname)) begin(request, pathname)
  }
  function followChat(socket: WebSocket) {
    const keys: unknown[] = [socket]
    begin(socket, 'the chat connection')
    socket.on('framesent', ({ payload }) => {
      const { id, call } = JSON.parse(String(payload))
      keys.push(id)
      begin(id, `the chat call ${call}`)
      end(socket)
    })
    socket.on('framereceived', ({ payload }) => end(JSON.parse(String(payload)).id))
    socket.on('close', () => keys.forEach(end))
  }

  page.on('request', followRequest).on('requestfinished', end).on('requestfailed', end)
  page.on('websocket', socket => socket.url().endsWith('/im') && followChat(socket))
  // What an unloaded document had asked is never reported as ended.
  await page.exposeFunction('documentStarted', () => traffic.pending.clear())
  await page.addInitScript(() => {
    if (window === top) Reflect.get(window, 'documentStarted')()
    window.touches = []
    function note({ clientX: x, clientY: y, target }: PointerEvent) {
      const element = target as Element
      window.touches.push({ x, y, target: element.closest('button') ?? element, at: performance.now() })
    }
    addEventListener('pointerdown', note, true)
  })
}

/** Runs in the page, for two frames. */
async function findMotion({ doubleTap, movedRows }: typeof ignoredFor) {
  const found = new Set<string>()
  const noteScroll = () => found.add('scrolling')
  addEventListener('scroll', noteScroll, true)
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
  removeEventListener('scroll', noteScroll, true)

  // Spinners and other long animations are decoration.
  const isTransition = ({ playState, effect }: Animation) =>
    playState === 'running' && Number(effect?.getComputedTiming().endTime) < 1000
  const since = (time = -Infinity) => performance.now() - time
  if (document.getAnimations().some(isTransition)) found.add('an animation')
  if (document.querySelector('[class*="-enter-from"], [class*="-leave-from"]')) found.add('a starting transition')
  // A virtual list takes no touches until its scroll has ended for a moment.
  if (document.querySelector('[style*="pointer-events: none"]')) found.add('a list that has just scrolled')
  if (since(window.touches.at(-1)?.at) <= doubleTap) found.add('the time of a double tap')
  if (since(performance.getEntriesByName('rows moved').at(-1)?.startTime) <= movedRows) found.add('moved rows')
  return [...found]
}

/** Waits until nothing loads, slides, fades or scrolls, and the app would ignore neither a tap nor its request. */
export function standStill(page: Page) {
  const traffic = traffics.get(page)!
  async function findActivity() {
    const { changes } = traffic
    const found = await page.evaluate(findMotion, ignoredFor)
    if (traffic.changes !== changes || Date.now() - traffic.lastCallAt <= ignoredFor.repeatedRequest)
      found.push('a recent request')
    return [...found, ...traffic.pending.values()]
  }
  return expect.poll(findActivity, { interval: 20 }).toEqual([])
}

/** Runs in the page. What appears or leaves either moves, or waits for a frame or a timer. */
function findSliding() {
  const sliding = [...document.querySelectorAll('[class*="-enter-active"], [class*="-leave-active"]')]
  const isMoving = (element: Element) => element.getAnimations().some(({ playState }) => playState === 'running')
  return { count: sliding.length, isWaiting: !sliding.every(isMoving) }
}

/** For a page whose clock stands still: lets this much time pass on it, in which the host answers and what moves arrives. */
export async function passTime(page: Page, ms: number) {
  await expect.poll(() => [...traffics.get(page)!.pending.values()], { interval: 20 }).toEqual([])
  await page.clock.runFor(ms)
  await expect
    .poll(async () => {
      const { count, isWaiting } = await page.evaluate(findSliding)
      // On a busy machine the page takes up an answer only now, and what it moves would stand as long as the clock.
      if (isWaiting) await page.clock.runFor(20)
      return count
    })
    .toBe(0)
}

/** Runs in the page. Waits while the app would take a tap on the element for one on what lay there before. */
async function outlastRepetition(element: Element, { repeatedTap, changedLayers, endedAction }: typeof ignoredFor) {
  const { left, top, width, height } = element.getBoundingClientRect()
  const isNear = ({ x, y }: Touch) => Math.hypot(left + width / 2 - x, top + height / 2 - y) < 40
  const isGone = ({ x, y, target }: Touch) => !target.contains(document.elementFromPoint(x, y))
  const timeOf = (mark: string) => performance.getEntriesByName(mark).at(-1)?.startTime ?? 0
  const earlier = window.touches.filter(isNear)
  if (!earlier.length) return
  const repetitionEnds = Math.max(earlier.at(-1)!.at + repeatedTap, timeOf('layers changed') + changedLayers)
  const end = Math.max(timeOf('action ended') + endedAction, earlier.some(isGone) ? repetitionEnds : 0)
  await new Promise(done => setTimeout(done, end - performance.now()))
}

/** `standStill` for a tap on this element. */
export async function standStillFor(target: Locator) {
  await standStill(target.page())
  await target.evaluate(outlastRepetition, ignoredFor)
}
