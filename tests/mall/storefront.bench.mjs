import { medianMs, slowPage, timeTap } from '../support/bench.mjs'

/** From a tap on the page at `hash` to the first goods of the page that it opens. */
async function timeFirstGoods(browser, address, hash, target, route) {
  const { page, close } = await slowPage(browser)
  await page.goto(address + hash)
  await page.waitForSelector(target)
  await page.waitForTimeout(1500)
  const ms = await timeTap(page, target, `[data-route="${route}"]:not(.under) button.goods-card`)
  await close()
  return ms
}

export default async ({ browser, address, report }) => {
  const time = (...way) => medianMs(() => timeFirstGoods(browser, address, ...way))
  const shop = 'pages/template/shop/shop'
  report(
    'tap on a shop card to its first goods',
    await time('#/pages/seach/seach?searchtype=2&keyword=小满', 'article.card > button', shop),
  )
  report(
    'search to its first row',
    await time('#/pages/seach/history', '[aria-label="热门搜索"] button', 'pages/seach/seach'),
  )
}
