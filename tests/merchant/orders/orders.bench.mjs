import { countSlowFrames, logIn, medianMs, slowPage, timeTap } from '../../support/bench.mjs'

async function timeFirstOrder(browser, address) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000004')
  await page.goto(`${address}#/pages/business/shop/index`)
  await page.getByText('阿岚茶室', { exact: true }).waitFor()
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, 'button:has(.i-ri-file-list-3-line)', '[data-route$="order/order"] article')
  await close()
  return ms
}

const longList = {
  as: '13800000008',
  stored: { shopId: '5', shopType: '1' },
  hash: '#/pages/business/order/order',
  row: '[data-route$="order/order"] article',
  count: 1000,
}

export default async ({ browser, address, report }) => {
  report('"订单管理" to the first order', await medianMs(() => timeFirstOrder(browser, address)))
  report('frames over 32 ms in a list of 1,000 orders', await countSlowFrames(browser, address, longList))
}
