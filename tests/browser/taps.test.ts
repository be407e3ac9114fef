/*
 * Checks what a second or hurried tap does once the screen has changed under the finger: it must
 * not order, cancel, delete or like anything, while quick taps that only lead on must still count.
 * A test opens a page as a user, taps one spot repeatedly with a set gap, and reads from the
 * requests or from the page which taps were taken. Several then make one deliberate tap, to show
 * that the control does work and that the counter would have noticed it.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { connectChat } from '../support/chatClient.mjs'
import { centreOf, doubleTap, openPhone, ownClock, standStill, tapOnAndOn } from './phone.ts'
import { sandboxAddress } from './sandbox.ts'

type Phone = Awaited<ReturnType<typeof openPhone>>
const shopper = '13800000001'
const goods = 'pages/template/goodsDetails/goodsDetails?id=1'
/**
 * Covered pages stay in the document with the class `under`, so a search through the whole
 * document could find a button that no finger can reach.
 */
const top = (page: Page) => page.locator('.page:not(.under)').last()
/**
 * `last()` prefers what comes later in the document, so the same name can find first the button of
 * the page and then the one in a sheet that has opened over it.
 */
const button = (page: Page, name: string) => top(page).getByRole('button', { name }).filter({ visible: true }).last()

/**
 * Returns a live array that the listener goes on filling, so call this before the taps that are to
 * be counted. A request counts when it is sent, whatever its answer, and only if its URL ends with
 * the action: one with a query behind it would not match.
 */
function countCalls(page: Page, action: string) {
  const calls: string[] = []
  page.on('request', request => request.url().endsWith(`/${action}`) && calls.push(action))
  return calls
}
async function openCoupons({ page, tap }: Phone) {
  // The button is looked up anew for each tap, so the second tap goes to whichever visible one
  // bears the name last by then.
  for (let step = 0; step < 2; step++) await tap(button(page, '立即购买'))
  await tap(top(page).getByText('福利券'))
}

/** Taps a button at its right, where the next page has its own, and the same spot a second later. */
async function tapTwice(target: Locator, apart = 1000) {
  // Only the height comes from the target. The fixed x of 310 must still lie on it, or the first
  // tap misses.
  const [, y] = await centreOf(target)
  await doubleTap(target.page(), [310, y], apart)
}

// Each row gives the button that is tapped twice, the page to start from, and the taps that bring
// the button up. All three lead to the page with "提交订单".
test.each([
  ['立即购买', goods, ({ page, tap }: Phone) => tap(button(page, '立即购买'))],
  ['结算', 'pages/cart/cart', ({ page, tap }: Phone) => tap(page.getByRole('checkbox').nth(1))],
  ['确定', goods, openCoupons],
])('a second tap on "%s" makes no order', async (text, from, prepare) => {
  const phone = await openPhone(`#/${from}`, { as: shopper })
  const { page, tap } = phone
  const orders = countCalls(page, 'order/confirmSubmit')
  await prepare(phone)
  await tapTwice(button(page, text))
  await button(page, '提交订单').waitFor()
  // The wait above shows that the order page is open, so an empty list means that the second tap
  // was not taken, not that nothing had opened yet.
  expect(orders).toEqual([])
  await tap('提交订单')
  expect(orders).toHaveLength(1)
})

test('a second tap on "加入购物车" puts nothing into the cart', async () => {
  const { page, tap } = await openPhone(`#/${goods}`, { as: shopper })
  const additions = countCalls(page, 'cart/store')
  await doubleTap(page, await centreOf(button(page, '加入购物车')), 1000)
  await page.getByText('库存').waitFor()
  // The first tap only brings up the panel with the stock. The request comes from the button of
  // the same name that `button` finds afterwards.
  expect(additions).toEqual([])
  await tap(button(page, '加入购物车'))
  expect(additions).toHaveLength(1)
})

/** Scrolls the list so that the middle of one of its buttons comes to lie at this height, also under another page. */
const align = (target: Locator, y: number) =>
  target.evaluate((button, y) => {
    const { top, height } = button.getBoundingClientRect()
    // Scrolling down moves the button up by the same distance: with its middle at 500 and y at
    // 420, `scrollTop` grows by 80. The browser stops at the ends of the list, so there must be
    // enough content left to scroll.
    button.closest('.scroll')!.scrollTop += top + height / 2 - y
  }, y)

// The numbers are the delay of the host and the gap between the taps, in milliseconds. In the slow
// row the call is held for 1500 and the second tap comes at 1700, so it falls shortly after the
// answer.
test.each([
  ['quick', 0, 1000],
  ['slow', 1500, 1700],
])('a second tap on "change the address", at a %s host, doesn’t cancel the order below', async (_, delay, apart) => {
  const { page, tap } = await openPhone('#/pages/order/order_list?status=1', { as: shopper })
  const cancellations = countCalls(page, 'order_operate/cancleOrder')
  await page.route('**/addressUpdate', async call => {
    await page.waitForTimeout(delay)
    await call.continue()
  })
  await tap(button(page, '修改地址'))
  await tap(page.getByRole('radio').first())
  const [, y] = await centreOf(button(page, '提交修改'))
  // The fourth cancel button in the covered list is put at the height of "提交修改", so that the
  // second tap would meet it once the address page has closed.
  await align(page.locator('.scroll[aria-label="待付款"] .action:text("取消订单")').nth(3), y)
  await doubleTap(page, [260, y], apart)
  await button(page, '取消订单').waitFor()
  expect(cancellations).toEqual([])
})

test.each([
  { times: 2, apart: 1000 },
  { times: 4, apart: 450 },
])('$times taps on "delete", $apart ms apart, don’t answer the question that has opened', async rhythm => {
  const { page, tap } = await openPhone('#/pages/order/order_list?status=5', { as: shopper })
  await ownClock(page)
  const remove = page.getByRole('button', { name: '删除订单' }).first()
  const dialog = page.getByRole('dialog')
  const [x, y] = await centreOf(remove)
  // This first round only measures where the answer appears. The dialog is dismissed again because
  // the height of the screen must be set before the taps that count.
  await tap(remove)
  const [, answerY] = await centreOf(dialog.getByText('确定'))
  await tap(dialog.getByText('取消'))
  // The dialog stands in the middle of the screen: at this height, its answer covers the button.
  await page.setViewportSize({ width: 390, height: 844 + Math.round(2 * (y - answerY)) })
  await standStill(page)
  await tapOnAndOn(page, [x, y], rhythm)
  // This tap finds its target only if the question is still open, so it is also the check that
  // none of the earlier taps answered it.
  await tap(dialog.getByText('确定'))
  await dialog.waitFor({ state: 'detached' })
})

test('a second tap on "send" doesn’t open the drawer that has taken its place', async () => {
  const { page, tap } = await openPhone('#/pages/chat/chat/chat?username=users_8', { as: '13800001402' })
  await page.getByLabel('消息').fill('你好')
  await doubleTap(page, await centreOf(page.getByText('发送', { exact: true })), 1000)
  // The count is read at once, without waiting. The same text has to appear after the deliberate
  // tap below, which shows that it does belong to the drawer.
  expect(await page.getByText('小视频').count()).toBe(0)
  await tap(page.getByLabel('更多功能'))
  await page.getByText('小视频').waitFor()
})

test('a second tap on a province chooses no city', async () => {
  const { page, tap, see } = await openPhone('#/pages/template/address/add_address', { as: shopper })
  await tap('所在地区')
  await doubleTap(page, await centreOf(page.getByText('河北省', { exact: true })), 1000)
  await see('选择城市')
})

test('a second tap on a municipality chooses the city of the same name below it', async () => {
  const { page, tap, see } = await openPhone('#/pages/template/address/add_address', { as: shopper })
  await tap('所在地区')
  await doubleTap(page, await centreOf(page.getByText('北京市', { exact: true }).last()), 1000)
  await see('东城区')
})

test('a district that is chosen within a second, where its city was, takes the place of the first one', async () => {
  const { page, tap } = await openPhone('#/pages/template/address/add_address', { as: shopper })
  await tap('所在地区')
  await tap('云南省')
  // The first tap picks the city and the second lands on the district that now stands there.
  // `aria-current` tells which district is chosen in the end.
  await doubleTap(page, await centreOf(page.getByText('曲靖市', { exact: true }).last()), 1000)
  await page.locator('[aria-current=true]').getByText('沾益区', { exact: true }).waitFor()
})

test('a second tap on a coupon doesn’t switch off the deduction that lies below it', async () => {
  const { page, tap, see } = await openPhone('#/pages/around/confirm_order?goods_id=9001&num=1', { as: shopper })
  const deduction = page.getByRole('switch', { name: '积分：' })
  // Measured before the coupons open over the switch, so that the first tap hits a coupon and the
  // second would hit the uncovered switch.
  const spot = await centreOf(deduction)
  await tap('优惠券:')
  await doubleTap(page, spot, 1000)
  await see('周末立减券')
  expect(await deduction.getAttribute('aria-checked')).toBe('true')
  await tap(deduction)
  expect(await deduction.getAttribute('aria-checked')).toBe('false')
})

test('impatient taps on "send the gift" pay for one, although the panel closes under the finger', async () => {
  const { page, tap } = await openPhone('#/pages/Live/play?liveId=2701', { as: shopper })
  await ownClock(page)
  const gifts = countCalls(page, 'live/sendGift')
  await tap('送礼')
  await tap('玫瑰')
  await standStill(page)
  // Six taps with gaps of 900 ms span 4.5 s, so the later ones can land on what lies behind the
  // closed panel.
  await tapOnAndOn(page, await centreOf(button(page, '赠送')), { times: 6, apart: 900 })
  expect(gifts).toHaveLength(1)
})

test('a second tap on "发表" gives no like to the story below it', async () => {
  const { page, tap, see } = await openPhone('#/pages/story/detailNvue?id=1', { as: shopper })
  const likes = countCalls(page, 'story/likeSubmit')
  await tap('写评论...')
  await page.getByPlaceholder('输入内容').fill('写得真好')
  const like = button(page, '点赞故事')
  const [x, y] = await centreOf(button(page, '发表'))
  await doubleTap(page, [x, y], 1000)
  await see('写得真好')
  expect(likes).toEqual([])
  await tap(like)
  expect(likes).toHaveLength(1)
})

test('an impatient tap that comes just after the answer doesn’t undo a favourite', async () => {
  const { page } = await openPhone(`#/${goods}`, { as: shopper })
  const flips = countCalls(page, 'goods/collectGoods')
  // With the clock stopped, a slow machine can't let the half second pass before the tap.
  await page.clock.install()
  // The page loads again so that its scripts start under the installed clock.
  await page.reload()
  const favourite = button(page, '收藏')
  const spot = await centreOf(favourite)
  // The clock can only be moved forward, so the moment to stop at lies a minute ahead.
  await page.clock.pauseAt(Date.now() + 60_000)
  // The answer arrives in real time although the clock of the page stands still, so the attribute
  // is polled from the test.
  const readsAs = (kept: string) => expect.poll(() => favourite.getAttribute('aria-pressed')).toBe(kept)
  await page.touchscreen.tap(...spot)
  await readsAs('true')
  // No time has passed in the page since the answer, so this tap must be ignored. After 600 ms the
  // third one counts: three taps make two calls, and the favourite ends as "false".
  await page.touchscreen.tap(...spot)
  await page.clock.runFor(600)
  await page.touchscreen.tap(...spot)
  await readsAs('false')
  expect(flips).toHaveLength(2)
})

test('quick taps that only lead on are all taken: through a sheet, and back through two pages', async () => {
  const { page } = await openPhone(`#/${goods}`, { as: shopper })
  await tapTwice(button(page, '立即购买'), 400)
  await button(page, '提交订单').waitFor()
  await top(page).getByText('周小满').tap()
  await page.waitForURL(/address/)
  // Both taps are taken: the first leaves the addresses for the order, the second leaves the order
  // for the goods.
  await doubleTap(page, await centreOf(button(page, '返回')), 400)
  await page.waitForURL(/goodsDetails/)
})

test('a message that reorders the conversations opens none of them under the finger', async () => {
  const friend = await connectChat(await sandboxAddress(), '13800000008')
  const { page } = await openPhone('#/pages/tabBar/chatNew', { as: shopper })
  const rows = page.getByRole('listitem')
  // With the clock stopped, a slow machine can't let the half second pass before the tap.
  await page.clock.install()
  await page.reload()
  await rows.filter({ hasText: '青禾' }).waitFor()
  await standStill(page) // until then the chat is connecting
  await page.clock.pauseAt(Date.now() + 60_000)
  await friend.write('users_1', '到家了吗')
  await expect
    .poll(async () => {
      // Steps of 20 ms let the page show the message, yet leave the next tap well within the half
      // second after the rows have moved.
      await page.clock.runFor(20)
      return rows.first().innerText()
    })
    .toContain('到家了吗')
  await rows.nth(1).tap()
  await page.clock.runFor(600)
  expect(page.url()).toContain('tabBar')
  await rows.nth(1).tap()
  await page.waitForURL(/pages\/chat\//)
  friend.close()
})
