/*
 * Measures how fast the community pages respond on a slowed phone and hands each figure to
 * `report`. `onPage` logs in, opens a page and lets it come to rest before measuring. The tap from
 * the home is timed first, then 2,000 members are added to the sandbox, on which both frame counts
 * depend.
 */
import { countSlowFrames, logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'

const as = '13800000003'
const firstRow = route => `[data-route="pages/rereda/${route}"] .ruled-rows article`

/** Runs `measure` on a slow phone that has come to rest on a page. */
async function onPage(browser, address, route, ready, measure) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, as)
  await page.goto(`${address}#/pages/rereda/${route}`)
  await page.waitForSelector(ready)
  await page.waitForTimeout(1500)
  // Closes the page also when measuring fails.
  return measure(page).finally(close)
}

/** Runs in the page: taps the first camp, and counts the frames until a second after its first row. */
async function openCamp(row) {
  // This code is sent to the browser as text, so it can't reach this module's names and gets the
  // row's selector as an argument.
  const lengths = []
  let last = await new Promise(requestAnimationFrame)
  let end = Infinity
  document.querySelector('article').click()
  while (last < end) {
    const now = await new Promise(requestAnimationFrame)
    lengths.push(now - last)
    last = now
    // Until the first row exists the end is infinite, so the slow frames before it are counted
    // too.
    if (end === Infinity && document.querySelector(row)) end = now + 1000
  }
  return `${lengths.filter(ms => ms > 32).length} of ${lengths.length}`
}

export default async ({ browser, address, report }) => {
  const tapRow = page => timeTap(page, '[data-to="pages/rereda/class"]', firstRow('class'))
  report(
    'a tap on the home to a ranking’s first row',
    await medianMs(() => onPage(browser, address, 'index', 'article', tapRow)),
  )

  const body = new URLSearchParams({ '/': JSON.stringify(['Community', 'members', 'Add 2,000']) })
  await fetch(`${address}sandbox/do/act`, { method: 'POST', body })
  const ranking = { as, hash: '#/pages/rereda/class', row: 'article', count: 2000 }
  report('frames over 32 ms, scrolling a ranking of 2,000', await countSlowFrames(browser, address, ranking))
  report(
    'frames over 32 ms while a camp of 2,000 opens',
    await onPage(browser, address, 'partnerList', 'article', page => page.evaluate(openCamp, firstRow('partner'))),
  )
}
