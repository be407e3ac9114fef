import { gzipSync } from 'node:zlib'
import { logIn, slowPage } from '../support/bench.mjs'

export default async ({ browser, address, report }) => {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000003')
  await page.goto(address)
  await page.waitForSelector('.goods-card')
  await page.waitForTimeout(1500)

  const bodies = []
  page.on('response', reply => /\.(js|css)$/.test(reply.url()) && bodies.push(reply.body()))
  await page.evaluate(() => (location.hash = '#/pages/template/statistics/goods/stock'))
  await page.getByText('入库总计').waitFor()
  const bytes = (await Promise.all(bodies)).reduce((sum, body) => sum + gzipSync(body).length, 0)
  await close()
  report('code that the stock page loads besides the app, zipped', `${(bytes / 1024).toFixed(1)} KB`)
}
