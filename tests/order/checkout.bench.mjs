import { logIn, medianMs, slowPage, timeTap } from '../support/bench.mjs'

/** From the tap on "提交订单" to the payment sheet, which takes two requests. */
async function timeSubmit(browser, address) {
  const { page, close } = await slowPage(browser)
  const purchase = { source: 'mall', buy_type: 'now', goods_arr: [{ goods_id: 1, sku_id: 0, count: 1 }] }
  await logIn(page, address, '13800000001', { orderGoodsArr: purchase })
  await page.goto(`${address}#/pages/order/confirmation_of_order`)
  await page.waitForSelector('.figures:not(.old)')
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, '.figures + .main', '[aria-label="选择支付方式"]')
  await close()
  return ms
}

export default async ({ browser, address, report }) =>
  report('submit to the payment sheet', await medianMs(() => timeSubmit(browser, address)))
