import type { Locator, Page } from 'playwright-core'
import { expect, inject, onTestFinished } from 'vitest'
import { connect, openPhone as open, seen } from './chromium.mjs'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
    browser: string
  }
}

declare global {
  interface Window {
    touchedAt?: number
  }
}

let browser: ReturnType<typeof connect> | undefined
/** The built app in a real browser, on a phone of its own. */
export async function openPhone(
  hash = '',
  { as, address = inject('address') }: { as?: string; address?: string } = {},
) {
  browser ??= connect(inject('browser'))
  const page = await open(await browser, address, { hash, as })
  const noteTouches = () => addEventListener('pointerdown', () => (window.touchedAt = performance.now()), true)
  await page.addInitScript(noteTouches)
  await page.evaluate(noteTouches)
  onTestFinished(async ({ task }) => {
    // A screenshot for diagnosing the failure.
    if (task.result?.state === 'fail')
      await page.screenshot({ path: `.cache/failed/${task.name} ${as ?? 'guest'}.png` })
    await page.context().close()
  })
  return {
    page,
    see: (text: string) => seen(page, text).waitFor(),
    /** Taps a text or a locator once the page stands. Playwright itself waits until the button is enabled. */
    async tap(target: string | Locator) {
      const locator = typeof target === 'string' ? seen(page, target) : target
      await locator.waitFor()
      await standStill(page)
      await locator.tap()
    },
  }
}

/** Waits until nothing slides or fades, and until the app no longer takes a touch for the second half of a double tap. */
export const standStill = (page: Page) =>
  page.waitForFunction(() => {
    const isMoving = document
      .getAnimations()
      .some(({ playState, effect }) => playState === 'running' && Number(effect?.getComputedTiming().endTime) < 1000)
    const isStarting = document.querySelector('[class*="-enter-from"], [class*="-leave-from"]')
    return !isMoving && !isStarting && performance.now() - (window.touchedAt ?? -Infinity) > 300
  })

/** For what the app itself ties to the clock, such as the 500 ms in which rows that have moved ignore taps. */
export const clockPasses = ({ page }: { page: Page }, ms: number) =>
  page.waitForFunction(end => Date.now() > end, Date.now() + ms)

export const scroller = (page: Page) => page.locator('.page:not(.under) .scroll')

/** Uses the browser's input pipeline, so that touches scroll and swipe like real ones. */
export async function drag(page: Page, [x0, y0]: [number, number], [x1, y1]: [number, number], steps = 12) {
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x?: number, y?: number) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: x === undefined ? [] : [{ x, y: y! }] })
  await touch('touchStart', x0, y0)
  for (let i = 1; i <= steps; i++) await touch('touchMove', x0 + ((x1 - x0) * i) / steps, y0 + ((y1 - y0) * i) / steps)
  await touch('touchEnd')
}
export async function pullDown(page: Page) {
  await standStill(page)
  await drag(page, [195, 150], [195, 450])
}
export const swipeBack = (page: Page) => drag(page, [5, 400], [350, 410])

/** Two taps with timestamps 100 ms apart. The real pause is longer, so that a loaded machine can render in between. */
export async function doubleTap(page: Page, x: number, y: number) {
  const client = await page.context().newCDPSession(page)
  const start = Date.now() / 1000
  for (const after of [0, 0.1]) {
    const touch = (type: 'touchStart' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
      client.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: start + after })
    await touch('touchStart', [{ x, y }])
    await touch('touchEnd', [])
    await page.waitForTimeout(600)
  }
}

/** Presses a button of the sandbox's panel. */
export async function onPanel(
  card: string,
  row: string | number,
  button: string,
  { address = inject('address'), typed = {} } = {},
) {
  const body = new URLSearchParams({ '/': JSON.stringify([card, row, button]), ...typed })
  const reply = await fetch(`${address}/sandbox/do/act`, { method: 'POST', body })
  expect(await reply.text()).toBe('')
}
