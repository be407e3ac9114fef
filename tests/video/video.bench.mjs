import { median, medianMs, slowPage, timeTap } from '../support/bench.mjs'

const swipes = 50

/** The sandbox encodes each film when it is first fetched. */
async function encodeFilms(address) {
  const body = new URLSearchParams({ page: 1, page_size: 100 })
  const { data } = await (await fetch(`${address}api/video/getVideoList`, { method: 'POST', body })).json()
  for (const url of new Set(data.data.flatMap(video => [video.video_url, video.video_cover_url])))
    await (await fetch(url)).arrayBuffer()
}

/** Runs in the page: marks a video once it has shown a frame after being told to play. */
function markMovingVideos() {
  addEventListener('pointerup', () => (window.liftedAt = performance.now()), true)
  window.startDelays = []
  const onPlay = ({ target: video }) => {
    const from = video.currentTime
    const check = (now, { mediaTime }) => {
      if (mediaTime === from) return video.requestVideoFrameCallback(check)
      video.dataset.moving = ''
      window.startDelays.push(now - window.liftedAt)
    }
    video.requestVideoFrameCallback(check)
  }
  addEventListener('play', onPlay, true)
}

async function openTab(browser, address) {
  const phone = await slowPage(browser)
  const { page } = phone
  await page.addInitScript(markMovingVideos)
  await page.goto(address)
  await page.waitForSelector('.goods-card')
  await page.waitForTimeout(1500)
  await page.getByText('视播', { exact: true }).evaluate(label => (label.id = 'video-tab'))
  return { ...phone, ms: await timeTap(page, '#video-tab', 'video[data-moving]') }
}

async function swipeThrough({ page, client }) {
  await page.evaluate(() => {
    window.startDelays = []
    window.frameTimes = []
    const note = time => (window.frameTimes.push(time), requestAnimationFrame(note))
    requestAnimationFrame(note)
  })
  const touch = (type, ...touchPoints) => client.send('Input.dispatchTouchEvent', { type, touchPoints })
  for (let swipe = 0; swipe < swipes; swipe++) {
    await touch('touchStart', { x: 150, y: 500 })
    for (let step = 1; step <= 8; step++) await touch('touchMove', { x: 150, y: 500 - step * 35 })
    await touch('touchEnd')
    await page.waitForTimeout(600)
  }
  return page.evaluate(() => ({
    startDelays: window.startDelays,
    frames: window.frameTimes.slice(1).map((time, at) => time - window.frameTimes[at]),
    videos: document.querySelectorAll('video').length,
  }))
}

export default async ({ browser, address, report }) => {
  await encodeFilms(address)
  const firstPicture = await medianMs(async () => {
    const { ms, close } = await openTab(browser, address)
    await close()
    return ms
  })
  report('tap on 视播 to the first moving picture (500 ms of it by design)', firstPicture)

  const phone = await openTab(browser, address)
  const { startDelays, frames, videos } = await swipeThrough(phone)
  await phone.close()
  report('end of a swipe to the next moving picture', `${median(startDelays).toFixed(0)} ms`)
  report(`frames over 32 ms during ${swipes} swipes`, `${frames.filter(ms => ms > 32).length} of ${frames.length}`)
  report('<video> elements after them', String(videos))
}
