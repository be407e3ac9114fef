// A live's first picture, its delay from the camera, and a crowded room.
import { allowPermissions } from '../browser/permissions.mjs'
import { logIn, median, medianMs } from '../support/bench.mjs'

/** Runs in the anchor's page: her camera shows the time, in hundredths of a second, as sixteen stripes. */
function filmClock() {
  const canvas = Object.assign(document.createElement('canvas'), { width: 540, height: 960 })
  const context = canvas.getContext('2d')
  setInterval(() => {
    const time = Math.floor(Date.now() / 10) % 65536
    for (let bit = 0; bit < 16; bit++) {
      context.fillStyle = (time >> bit) & 1 ? '#fff' : '#000'
      context.fillRect(0, bit * 60, 540, 60)
    }
  }, 25)
  const ask = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
  navigator.mediaDevices.getUserMedia = async wanted => (wanted.video ? canvas.captureStream() : ask(wanted))
}

/** Runs in the viewer's page: how old the time in the picture is, in ms. */
function readDelay() {
  const context = new OffscreenCanvas(1, 960).getContext('2d')
  const now = Math.floor(Date.now() / 10)
  context.drawImage(document.querySelector('.room video[poster]'), 0, 0, 1, 960)
  const { data } = context.getImageData(0, 0, 1, 960)
  let shown = 0
  for (let bit = 0; bit < 16; bit++) if (data[(bit * 60 + 30) * 4] > 128) shown |= 1 << bit
  return ((now - shown) % 65536) * 10
}

/** Runs in the viewer's page. */
async function timeFirstPicture(liveId) {
  const from = performance.now()
  location.hash = `#/pages/Live/play?liveId=${liveId}`
  while (!(document.querySelector('.room video[poster]')?.readyState >= 2)) await new Promise(requestAnimationFrame)
  return performance.now() - from
}

export default async function ({ browser, address, report }) {
  async function openPhone(account) {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })
    await logIn(page, address, account)
    await page.goto(address)
    await page.waitForSelector('.page')
    return page
  }
  await allowPermissions(address, ['CAMERA', 'RECORD_AUDIO'])
  const anchor = await openPhone('13800000004')
  await anchor.evaluate(filmClock)
  await anchor.evaluate(() => (location.hash = '#/pages/Live/index'))
  await anchor.getByText('阿岚请你喝杯茶').waitFor()
  const started = anchor.waitForResponse(/live_new\/start$/)
  await anchor.getByText('开始直播').click()
  const { history_id } = (await (await started).json()).data
  await anchor.getByText('分享', { exact: true }).waitFor()

  let viewer
  async function enterRoom() {
    await viewer?.close()
    viewer = await openPhone('13800000001')
    return viewer.evaluate(timeFirstPicture, 1004)
  }
  report('opening a room to its first picture, nothing cached', await medianMs(enterRoom))

  const delays = []
  for (let sample = 0; sample < 9; sample++) {
    await viewer.waitForTimeout(500)
    delays.push(await viewer.evaluate(readDelay))
  }
  report('from the camera to the viewer', `${median(delays)} ms`, 'must be under 2000 ms')

  const measure = () =>
    viewer.evaluate(() => {
      const { totalVideoFrames, droppedVideoFrames } = document
        .querySelector('.room video[poster]')
        .getVideoPlaybackQuality()
      return { totalVideoFrames, droppedVideoFrames, rows: document.querySelectorAll('.room-chat > * > *').length }
    })
  const before = await measure()
  const crowd = { '/': JSON.stringify(['Live rooms', history_id, 'Crowd']), 'lines a second': '200', seconds: '10' }
  await fetch(`${address}sandbox/do/act`, { method: 'POST', body: new URLSearchParams(crowd) })
  await viewer.waitForTimeout(3000)
  const early = await measure()
  await viewer.waitForTimeout(7000)
  const late = await measure()
  const since = figure => late[figure] - before[figure]
  report(
    '200 lines a second: dropped video frames',
    `${since('droppedVideoFrames')}`,
    `of ${since('totalVideoFrames')}`,
  )
  report('200 lines a second: rows in the document after 10 s', `${late.rows}`, `${early.rows} after 3 s`)

  await anchor.getByLabel('关闭直播间').click()
  await anchor.getByText('确定', { exact: true }).click()
  await anchor.waitForURL(/Live\/close/)
  await Promise.all([anchor.close(), viewer.close()])
}
