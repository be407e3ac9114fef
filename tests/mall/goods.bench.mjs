import { medianMs, slowPage, timeTap } from '../support/bench.mjs'

/** From the tap on a goods card to its page with the price. */
async function timeGoods(browser, address) {
  const { page, close } = await slowPage(browser)
  await page.goto(`${address}#/pages/order/pay_result`)
  await page.waitForSelector('button.goods-card')
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, 'button.goods-card', '[data-route*="goodsDetails"]:not(.under) .price')
  await close()
  return ms
}

export default async ({ browser, address, report }) =>
  report('tap on a good to its price', await medianMs(() => timeGoods(browser, address)))
