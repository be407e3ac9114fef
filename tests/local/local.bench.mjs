import { medianMs, slowPage, timeTap } from '../support/bench.mjs'

async function timeTab(browser, address) {
  const { page, close } = await slowPage(browser)
  await page.goto(address)
  await page.waitForSelector('.goods-card')
  await page.waitForTimeout(1500)
  await page.getByText('本地', { exact: true }).evaluate(label => (label.id = 'local-tab'))
  const ms = await timeTap(page, '#local-tab', '.nearby-shop')
  await close()
  return ms
}

async function slowFramesOfDrag(browser, address) {
  const { page, client, close } = await slowPage(browser)
  await page.goto(`${address}#/pages/around/mapShop?source=epc&lat=25.6934&lan=100.1622`)
  await page.waitForFunction(() => document.querySelectorAll('.map-pin').length === 50)
  await page.waitForTimeout(1500)
  await page.evaluate(() => {
    window.frameTimes = []
    const note = time => (window.frameTimes.push(time), requestAnimationFrame(note))
    requestAnimationFrame(note)
  })
  const touch = (type, ...touchPoints) => client.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', { x: 200, y: 300 })
  for (let step = 1; step <= 120; step++)
    await touch('touchMove', { x: 200 + Math.sin(step / 15) * 140, y: 450 - Math.cos(step / 15) * 150 })
  const times = await page.evaluate(() => window.frameTimes)
  await close()
  const frames = times.slice(1).map((time, index) => time - times[index])
  return `${frames.filter(ms => ms > 32).length} of ${frames.length}`
}

export default async ({ browser, address, report }) => {
  report('tap on 本地 to the first shop', await medianMs(() => timeTab(browser, address)))
  report('frames over 32 ms, dragging a map of fifty shops', await slowFramesOfDrag(browser, address))
}
