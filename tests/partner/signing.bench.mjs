import { logIn, slowPage } from '../support/bench.mjs'

const moves = 300

/** Runs in the page: notes the length of every frame from now on. */
function recordFrames() {
  window.frameLengths = []
  let last
  requestAnimationFrame(function note(now) {
    if (last) window.frameLengths.push(now - last)
    last = now
    requestAnimationFrame(note)
  })
}

/** Writes loops down the pad with real touches, on a dense screen. */
async function slowFramesWhileWriting(browser, address, type) {
  const { page, client, close } = await slowPage(browser, { deviceScaleFactor: 3 })
  await logIn(page, address, '13800000001')
  await page.goto(`${address}#/pages/tools/contract/sign?type=${type}`)
  await page.waitForSelector('canvas')
  await page.waitForTimeout(1500)
  await page.evaluate(recordFrames)
  const touch = (type, ...touchPoints) => client.send('Input.dispatchTouchEvent', { type, touchPoints })
  const pointAt = step => ({ x: 200 + 80 * Math.sin(step / 4), y: 150 + 2 * step + 40 * Math.cos(step / 4) })
  await touch('touchStart', pointAt(0))
  for (let step = 1; step <= moves; step++) await touch('touchMove', pointAt(step))
  await touch('touchEnd')
  const frames = await page.evaluate(() => window.frameLengths)
  await close()
  return `${frames.filter(ms => ms > 32).length} of ${frames.length}`
}

export default async ({ browser, address, report }) => {
  report('frames over 32 ms while a signature is written', await slowFramesWhileWriting(browser, address, 'w_name'))
  report('… on the long pad', await slowFramesWhileWriting(browser, address, 'w_promise'))
}
