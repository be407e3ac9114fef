/*
 * Times two waits on the form page: from a key press to the frame that follows it, and from a
 * scanned code to the first field. Each timing opens a page of its own and closes it before it
 * returns, and the runs follow one another, so that they do not compete for the processor.
 */
import { logIn, median, medianMs, slowPage } from '../support/bench.mjs'

/** From a typed letter to its frame, once every field shows its message. */
async function timeTyping(browser, address, id) {
  const { page, close } = await slowPage(browser)
  await page.goto(`${address}#/pages/form/form?id=${id}`)
  await page.getByText('提交', { exact: true }).tap()
  await page.waitForTimeout(3000)
  await page.locator('input').first().focus()
  // The listener captures, so it is called before the input's own handlers. A timer set inside the
  // animation frame fires after that frame's work, so the delay covers the handlers and the
  // rendering, not only the event.
  await page.evaluate(() => {
    window.delays = []
    addEventListener(
      'keydown',
      ({ timeStamp }) =>
        requestAnimationFrame(() => setTimeout(() => window.delays.push(performance.now() - timeStamp))),
      true,
    )
  })
  await page.keyboard.type('a'.repeat(25), { delay: 120 })
  const delays = await page.evaluate(() => window.delays)
  await close()
  return `${median(delays).toFixed(0)} ms`
}

async function timeScan(browser, address) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000002')
  await page.goto(address)
  await page.waitForSelector('.goods-card')
  await page.waitForTimeout(1500)
  const code = `${address}web/outside?qrcode=${encodeURIComponent('survey?id=12')}`
  // Stands in for the camera: the clock starts when the phone hands over the code.
  await page.route('**/sandbox/phone/ask', async route => {
    const { kind } = route.request().postDataJSON()
    if (kind === 'scan') await page.evaluate(() => (window.scannedAt = performance.now()))
    await route.fulfill({ json: { answer: kind === 'scan' ? code : 'authorized' } })
  })
  const ms = await page.evaluate(async () => {
    document.querySelector('[aria-label="扫一扫"]').click()
    while (!document.querySelector('section[role=group]')) await new Promise(requestAnimationFrame)
    // The loop ends inside a frame callback, before that frame is painted. One more frame lets the
    // field reach the screen before the clock stops.
    await new Promise(requestAnimationFrame)
    return performance.now() - window.scannedAt
  })
  await close()
  return ms
}

export default async ({ browser, address, report }) => {
  const small = await timeTyping(browser, address, 34)
  report('a typed letter to its frame, 200 fields', await timeTyping(browser, address, 35), `5 fields: ${small}`)
  report("a scanned code to the form's first field", await medianMs(() => timeScan(browser, address)))
}
