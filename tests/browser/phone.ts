import type { Locator, Page } from 'playwright-core'
import { inject, onTestFinished } from 'vitest'
import { connect, openPhone as open, seen } from './chromium.mjs'
import { sandboxAddress } from './sandbox.ts'
import { passTime, standStill, standStillFor, watchActivity } from './stillness.ts'

export { standStill }

declare module 'vitest' {
  interface ProvidedContext {
    browser: string
  }
}

/** Runs in the page. Lists the toasts since the last touch on `<html>`, as one may be gone before a slow test looks. */
function recordToasts() {
  const toasts = new Set<string>()
  const publish = () => (document.documentElement.dataset.toasts = JSON.stringify([...toasts]))
  function forget() {
    toasts.clear()
    publish()
  }
  addEventListener('pointerdown', forget, true)
  new MutationObserver(() => {
    const text = document.querySelector('.over:not(.over-leave-active) > .note > span')?.textContent
    if (!text || toasts.has(text)) return
    toasts.add(text)
    publish()
  }).observe(document, { subtree: true, childList: true, characterData: true })
}

let browser: ReturnType<typeof connect> | undefined
/**
 * The built app in a real browser, on a phone of its own. All phones of a test share that test's sandbox. Its `tap`,
 * and `boxOf`, `hold` and `drag` below, wait until nothing moves, unlike Playwright's own. Read with `expect.poll` what
 * another phone or a timer brings. `prepare` runs before the app's scripts.
 */
export async function openPhone(
  hash = '',
  { as, prepare: prepareMore }: { as?: string; prepare?: (page: Page) => unknown } = {},
) {
  const address = await sandboxAddress()
  browser ??= connect(inject('browser'))
  async function prepare(page: Page) {
    onTestFinished(async ({ task }) => {
      // A screenshot for diagnosing the failure.
      if (task.result?.state === 'fail')
        await page.screenshot({ path: `.cache/failed/${task.name} ${as ?? 'guest'}.png` })
      await page.context().close()
    })
    page.setDefaultTimeout(60_000) // a loaded machine makes a test slow, not red
    await watchActivity(page)
    await page.addInitScript(recordToasts)
    await prepareMore?.(page)
  }
  const page = await open(await browser, address, { hash, as, prepare })
  await standStill(page)
  const toasted = (text: string) => page.locator(`html[data-toasts*=${JSON.stringify(JSON.stringify(text))}]`)
  return {
    page,
    /** Waits for a text on the screen, or for a toast since the last touch. */
    see: (text: string) => seen(page, text).or(toasted(text)).first().waitFor({ state: 'attached' }),
    /** Taps a text or a locator; the page stands still before and after. Playwright waits until a button is enabled. */
    async tap(target: string | Locator) {
      const locator = typeof target === 'string' ? seen(page, target) : target
      await locator.waitFor()
      await standStillFor(locator)
      await locator.tap()
      await standStill(page)
    },
  }
}

export const scroller = (page: Page) => page.locator('.page:not(.under) .scroll')

/** Where an element lies once the page stands still. */
export async function boxOf(target: Locator) {
  await target.waitFor()
  await standStill(target.page())
  return (await target.boundingBox())!
}

type Point = [x: number, y: number]

export async function centreOf(target: Locator): Promise<Point> {
  const { x, y, width, height } = await boxOf(target)
  return [x + width / 2, y + height / 2]
}

/**
 * Puts a finger on the page once it stands still, and returns when the app has felt it. Uses the browser's input
 * pipeline, so that touches scroll and swipe like real ones.
 */
export async function putFinger(page: Page, from: Point) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: points.map(([x, y]) => ({ x, y })) })
  await standStill(page)
  const earlier = await page.evaluate(() => window.touches.length)
  await touch('touchStart', from)
  await page.waitForFunction(earlier => window.touches.length > earlier, earlier)
  return {
    async moveTo([x1, y1]: Point, steps = 12) {
      const [x0, y0] = from
      for (let i = 1; i <= steps; i++)
        await touch('touchMove', (from = [x0 + ((x1 - x0) * i) / steps, y0 + ((y1 - y0) * i) / steps]))
    },
    async lift() {
      await touch('touchEnd')
      await standStill(page)
    },
  }
}

/** A finger rests on the element until `during` has ended. */
export async function hold(target: Locator, during: () => Promise<unknown>) {
  const finger = await putFinger(target.page(), await centreOf(target))
  await during()
  await finger.lift()
}

/** The finger stops before it lifts. Otherwise a fling would follow, whose length depends on the machine's speed. */
export async function drag(page: Page, from: Point, to: Point) {
  const finger = await putFinger(page, from)
  await finger.moveTo(to)
  await page.waitForTimeout(100) // Chromium takes a finger for stopped after 80 ms
  await finger.lift()
}
/** The finger lifts while it moves. Only for what claims its touches, so that the browser starts no fling. */
export async function flick(page: Page, from: Point, to: Point) {
  const finger = await putFinger(page, from)
  await finger.moveTo(to, 3)
  await finger.lift()
}
export const pullDown = (page: Page) => drag(page, [195, 150], [195, 450])
export const swipeBack = (page: Page) => drag(page, [5, 400], [350, 410])

async function touchScreen(page: Page, [x, y]: Point) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchEnd', at: number) =>
    client.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: type === 'touchStart' ? [{ x, y }] : [],
      timestamp: at / 1000,
    })
  return async (at: number) => {
    await touch('touchStart', at)
    await touch('touchEnd', at)
  }
}

/** Two taps with timestamps `apart` ms apart. In between, the page gets the time to show what the first one opens. */
export async function doubleTap(page: Page, point: Point, apart = 100) {
  const tapAt = await touchScreen(page, point)
  await standStill(page)
  const start = Date.now()
  for (const after of [0, apart]) {
    await tapAt(start + after)
    await standStill(page)
  }
}

/** Loads the page anew with a clock of its own, which `tapOnAndOn` stops: a slow machine can't stretch its rhythm. */
export async function ownClock(page: Page) {
  await page.clock.install()
  await page.reload()
  await standStill(page)
}
/** Taps in a steady rhythm, whatever the page does. */
export async function tapOnAndOn(page: Page, point: Point, { times, apart }: { times: number; apart: number }) {
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000)
  for (let tap = 0; tap < times; tap++) {
    await page.touchscreen.tap(...point)
    await passTime(page, apart)
  }
  await page.clock.resume()
}
