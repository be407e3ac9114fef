import { logIn, median, medianMs, slowPage, timeTap } from '../support/bench.mjs'

/** A cart with five lines for each shop. The sandbox has too few goods for a long one. */
const cartOf = (count, address) => ({
  is_vip: 1,
  is_finalAddress: 1,
  goods_list: Array.from({ length: count / 5 }, (_, shop) => ({
    shop_name: `店铺${shop}`,
    shop_headimage: `${address}files/pic/teapot.png`,
    child: Array.from({ length: 5 }, (_, line) => ({
      id: shop * 5 + line + 1,
      goods_id: 1,
      goods_sku_id: 1,
      title: '山野土蜂蜜 500g 玻璃瓶装 冬蜜原浆',
      thumb: `${address}files/pic/honey-pot.png`,
      attr_choose: '500g单瓶',
      price: '59.90',
      no_price: '68.00',
      goods_num: 1,
      stock: 9,
    })),
  })),
})

/** From the tap on a line's tick to the frame that shows it; the median of several, as one is little more than a frame. */
async function timeTick(browser, address, count) {
  const { page, close } = await slowPage(browser)
  await logIn(page, address, '13800000001')
  await page.route('**/cart/index', call => call.fulfill({ json: { code: 200, data: cartOf(count, address) } }))
  await page.goto(`${address}#/pages/cart/cart`)
  await page.waitForSelector('.cart-shop')
  await page.waitForTimeout(1500)
  const first = '.cart-shop:first-of-type > article:first-of-type [role=checkbox]'
  const times = []
  for (let i = 0; i < 9; i++) times.push(await timeTap(page, first, `${first}[aria-checked=${i % 2 === 0}]`))
  await close()
  return median(times)
}

export default async ({ browser, address, report }) => {
  for (const count of [5, 200])
    report(`tick in a cart of ${count} lines`, await medianMs(() => timeTick(browser, address, count)))
}
