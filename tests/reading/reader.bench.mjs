// Opening a book, and turning its pages.
import { logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'

const currentPage = '.page:not(.under) .current .chapter'

/**
 * Logs in before going to the page, then waits for the selector and a little longer, so that
 * start-up work stays out of the measurement. The caller has to close the returned phone.
 */
async function openAt(browser, address, hash, ready) {
  const phone = await slowPage(browser)
  await logIn(phone.page, address, '13800000001')
  await phone.page.goto(address + hash)
  await phone.page.waitForSelector(ready)
  await phone.page.waitForTimeout(1500)
  return phone
}

async function turn({ page, client }, step) {
  // Step 1 moves the finger from x = 315 to 75 in strides of 40, which turns forward; step -1
  // mirrors it. Without x the list of touches is empty, as the end of a touch requires.
  const touch = (type, x) => client.send('Input.dispatchTouchEvent', { type, touchPoints: x ? [{ x, y: 400 }] : [] })
  for (let i = 0; i <= 6; i++) await touch(i ? 'touchMove' : 'touchStart', 195 + step * (120 - i * 40))
  await touch('touchEnd')
  await page.waitForTimeout(260)
}

/** Fifty turns, to and fro over the chapter's first pages. */
async function slowFrames(browser, address, chapter) {
  const phone = await openAt(browser, address, `#/pages/book/read?id=7&cid=${chapter}`, currentPage)
  await turn(phone, 1)
  await phone.page.evaluate(() => {
    window.frameTimes = []
    // push returns the new length, which is never 0, so the next frame is always requested.
    const note = time => window.frameTimes.push(time) && requestAnimationFrame(note)
    requestAnimationFrame(note)
  })
  // Three turns forward and three back, so the reader stays within four neighbouring pages.
  for (let i = 0; i < 50; i++) await turn(phone, i % 6 < 3 ? 1 : -1)
  const times = await phone.page.evaluate(() => window.frameTimes)
  await phone.close()
  // The first time has no predecessor; its difference is NaN and is not counted.
  return `${times.filter((time, at) => time - times[at - 1] > 32).length} of ${times.length}`
}

/** With a host that no longer answers, a turn that needs a request doesn't happen. */
async function awaitedRequests(browser, address, step) {
  const phone = await openAt(browser, address, '#/pages/book/read?id=2&cid=2002', currentPage)
  const title = () => phone.page.textContent(`${currentPage} h2`)
  const before = await title()
  // A handler that does nothing leaves each request pending.
  await phone.page.route('**/api/**', () => {})
  await turn(phone, step)
  await phone.page.waitForTimeout(500)
  const hasTurned = (await title()) !== before
  await phone.close()
  // Requests aren't counted: a page that turned needed none, and one that stayed was waiting for
  // at least one.
  return hasTurned ? '0' : '1 or more'
}

export default async ({ browser, address, report }) => {
  report(
    'tap on a book to its first page',
    await medianMs(async () => {
      const { page, close } = await openAt(browser, address, '#/pages/book/index', '.book-card')
      // Closes the phone even when the timing fails.
      return timeTap(page, '.book-card:nth-child(2)', currentPage).finally(close)
    }),
  )
  report(
    'frames over 32 ms in 50 turns, 50,000 characters',
    await slowFrames(browser, address, 7002),
    `  2,000 characters: ${await slowFrames(browser, address, 7001)}`,
  )
  report('requests awaited by a turn into the next chapter', await awaitedRequests(browser, address, 1))
  report('requests awaited by a turn into the previous chapter', await awaitedRequests(browser, address, -1))
}
