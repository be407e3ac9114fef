// From a tile in the hall to the first picture, and the seam between two segments of a replay.
import { logIn, medianMs } from '../support/bench.mjs'

/** Runs in the page. */
async function timeFirstPicture(caption) {
  const from = performance.now()
  ;[...document.querySelectorAll('button')].find(tile => tile.textContent.includes(caption)).click()
  while (!(document.querySelector('video')?.readyState >= 2)) await new Promise(requestAnimationFrame)
  return performance.now() - from
}

/** Runs in the page: the screen frames from the first segment's end until the second runs, and those without a picture. */
async function measureSeam() {
  const running = () => document.querySelector('video.z-1')
  const first = running()
  await new Promise(done => first.addEventListener('ended', done))
  const seam = { frames: 0, black: 0 }
  do {
    await new Promise(requestAnimationFrame)
    seam.frames++
    if (running().readyState < 2) seam.black++
  } while (running() === first || !running().currentTime)
  return seam
}

export default async function ({ browser, address, report }) {
  async function inHall(run) {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
    await logIn(page, address, '13800000001')
    await page.goto(`${address}#/pages/Live/showList`)
    await page.getByText('澄岫直播间').waitFor()
    return run(page).finally(() => page.close())
  }
  const replay = '一小时画完一束向日葵'
  for (const [kind, caption] of [
    ['live', '春茶头采，现泡现讲'],
    ['replay', replay],
  ])
    report(
      `a tile to the first picture of a ${kind}`,
      await medianMs(() => inHall(page => page.evaluate(timeFirstPicture, caption))),
    )

  const { frames, black } = await inHall(async page => {
    await page.evaluate(timeFirstPicture, replay)
    return page.evaluate(measureSeam)
  })
  report('between two segments of a replay', `${frames} frames`, `${black} of them black`)
}
