import { logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'
import { addPhotos, makePhoto } from '../support/photos.mjs'

const shopper = '13800000001'
const megabytes = bytes => `${(bytes / 1e6).toFixed(1)} MB`

/** The bytes of all requests of an evaluation with nine camera photos, and the photos' own. */
async function weighEvaluation(browser, address) {
  const { page, client, close } = await slowPage(browser)
  await client.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  await logIn(page, address, shopper)
  await page.goto(`${address}#/pages/template/AftersalesService/discuss?order_id=1031&is_under=1`)
  await page.getByLabel('评价内容').fill('很满意')
  const sizes = []
  page.on('request', request => {
    if (request.method() === 'POST' && request.url().includes('/api/'))
      sizes.push(request.headerValue('content-length').then(Number))
  })
  const photo = await makePhoto(page, [4032, 3024])
  for (let count = 0; count < 9; count++) await addPhotos(page, [photo])
  await page.getByText('发布', { exact: true }).click()
  await page.getByText('评价成功').waitFor()
  const sent = (await Promise.all(sizes)).reduce((sum, size) => sum + size)
  await close()
  return { sent, own: 9 * photo.buffer.length }
}

/** Until the last of twenty parcels is drawn, while the courier doesn't answer at all. */
async function timeParcels(browser, address) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, shopper)
  await page.route('**/common/expressQuery', () => {})
  await page.goto(`${address}#/pages/order/pay_details?order_id=2018`)
  await page.getByText('物流信息').waitFor()
  const ms = await timeTap(page, '#/pages/order/logistics?id=2018', '[data-route$=logistics] article:nth-of-type(20)')
  await close()
  return ms
}

export default async ({ browser, address, report }) => {
  const { sent, own } = await weighEvaluation(browser, address)
  report('sent for an evaluation with nine photos', megabytes(sent), `the photos: ${megabytes(own)}`)
  report('twenty parcels, before any trace', await medianMs(() => timeParcels(browser, address)))
}
