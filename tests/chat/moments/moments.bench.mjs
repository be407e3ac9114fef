/*
 * Measures how smoothly the feed scrolls on a slowed page, by noting frame times in the page while
 * synthetic touches fling it, and reports the longest and the median gap.
 */
import { logIn, median, slowPage } from '../../support/bench.mjs'

/** Flings the feed in the chat tab from its top to its last page. */
export default async ({ browser, address, report }) => {
  const { page, client, close } = await slowPage(browser)
  try {
    await logIn(page, address, '13800000001')
    await page.goto(`${address}#/pages/tabBar/chatNew`)
    await page.getByRole('button', { name: '朋友圈' }).tap()
    await page.waitForSelector('.moment')
    await page.waitForTimeout(1000)
    await page.evaluate(() => {
      // The callback requests itself again, so times pile up on window until the page closes.
      window.frameTimes = []
      const note = time => {
        window.frameTimes.push(time)
        requestAnimationFrame(note)
      }
      requestAnimationFrame(note)
    })
    for (let flings = 0; flings < 16; flings++) {
      const touch = (type, touchPoints) => client.send('Input.dispatchTouchEvent', { type, touchPoints })
      await touch('touchStart', [{ x: 30, y: 700 }])
      // Six moves of 100 px make the touch a fling instead of a tap.
      for (let y = 600; y >= 100; y -= 100) await touch('touchMove', [{ x: 30, y }])
      await touch('touchEnd', [])
      await page.waitForTimeout(150)
    }
    const times = await page.evaluate(() => window.frameTimes)
    // Dropping the first time shifts the index, so times[at] is the previous frame: 0, 16, 50
    // gives 16 and 34.
    const frames = times.slice(1).map((time, at) => time - times[at])
    report(
      `longest frame while ${await page.locator('.moment').count()} moments are flung through`,
      `${Math.max(...frames).toFixed(0)} ms`,
      `median ${median(frames).toFixed(0)} ms`,
    )
  } finally {
    await close()
  }
}
