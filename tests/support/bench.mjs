// What the `*.bench.mjs` files share.
export const rounds = 5
export const median = list => list.toSorted((a, b) => a - b)[Math.floor(list.length / 2)]

/** Runs a measurement several times and formats its median. */
export async function medianMs(measure) {
  const times = []
  for (let i = 0; i < rounds; i++) times.push(await measure())
  return `${median(times).toFixed(0)} ms`
}

/** A new phone with a processor four times slower. */
export async function slowPage(browser, screen = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    ...screen,
  })
  const page = await context.newPage()
  const client = await context.newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  return { page, client, close: () => context.close() }
}

/** Logs the page in and fills its storage. Call it before `page.goto`. */
export async function logIn(page, address, account, stored = {}) {
  const userinfo = await (await fetch(`${address}sandbox/login?account=${account}`)).json()
  await page.addInitScript(
    stored => Object.entries(stored).forEach(([key, value]) => localStorage.setItem(key, JSON.stringify(value))),
    { userinfo, ...stored },
  )
}

/** The time from a tap to the frame that shows what it opened. */
export const timeTap = (page, tap, opened) =>
  page.evaluate(
    async ([tap, opened]) => {
      const from = performance.now()
      if (tap.startsWith('#/')) location.hash = tap
      else document.querySelector(tap).click()
      while (!document.querySelector(opened)) await new Promise(requestAnimationFrame)
      await new Promise(requestAnimationFrame)
      return performance.now() - from
    },
    [tap, opened],
  )

/** Scrolls the page by `step` px in each of 300 frames, and says how many took more than 32 ms. */
export async function slowFramesWhileScrolling(page, step) {
  const frames = await page.evaluate(async step => {
    const scroller = document.querySelector('.scroll')
    const lengths = []
    let last = await new Promise(requestAnimationFrame)
    while (lengths.length < 300) {
      scroller.scrollTop += step
      const now = await new Promise(requestAnimationFrame)
      lengths.push(now - last)
      last = now
    }
    return lengths
  }, step)
  return `${frames.filter(ms => ms > 32).length} of ${frames.length}`
}

/** Loads `count` rows of a paged list at full speed, then scrolls through them on the slow phone. */
export async function countSlowFrames(browser, address, { as, stored, hash, row, count }) {
  const { page, client, close } = await slowPage(browser)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await logIn(page, address, as, stored)
  await page.goto(address + hash)
  await page.waitForFunction(
    ([row, count]) => {
      document.querySelector('.scroll')?.scrollTo(0, 1e6)
      return document.querySelectorAll(row).length >= count
    },
    [row, count],
    { timeout: 180_000 },
  )
  await client.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const slow = await slowFramesWhileScrolling(page, -120)
  await close()
  return slow
}
