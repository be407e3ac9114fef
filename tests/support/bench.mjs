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
export async function slowPage(browser) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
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
