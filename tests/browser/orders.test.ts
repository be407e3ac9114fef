import { expect, test } from 'vitest'
import { boxOf, doubleTap, drag, openPhone } from './phone.ts'

test('swiping changes the tab, and each tab keeps its scroll position', async () => {
  const { page } = await openPhone('#/pages/order/order_list', { as: 'demo@example.com' })
  const turnedTo = (tab: string) => page.getByRole('tab', { name: tab, selected: true }).waitFor()
  const pane = page.locator('.scroll[aria-label="全部"]')
  const place = () => pane.evaluate(element => element.scrollTop)
  await pane.locator('article').first().waitFor()
  await drag(page, [195, 700], [195, 200])
  const before = await place()
  expect(before).toBeGreaterThan(300)
  await drag(page, [340, 500], [60, 510])
  await turnedTo('待付款')
  await page.getByText('没有待付款的订单').waitFor()
  await drag(page, [60, 500], [340, 510])
  await turnedTo('全部')
  expect(await place()).toBe(before)
})

test('a double tap that opens the keypad types nothing into it', async () => {
  const { page, tap } = await openPhone('#/pages/order/pay_details?order_id=1001&table=order_info', {
    as: '13800000001',
  })
  await tap(page.getByRole('button', { name: '付款', exact: true }))
  const { x, y } = await boxOf(page.getByRole('button', { name: '去支付' }))
  await doubleTap(page, [x + 180, y + 20]) // where the keypad has its 0
  await page.getByLabel('已输入0位').waitFor()
})

test('an impatient second tap does not cancel the order that has moved under the finger', async () => {
  const { page } = await openPhone('#/pages/order/order_list?status=1', { as: '13800000001' })
  await page.route('**/order_operate/orderList', async call => {
    const [first] = (await (await call.fetch()).json()).data.data
    const rows = [1, 2].map(order_id => ({ ...first, order_id, summary_id: order_id }))
    await call.fulfill({ json: { code: 200, data: { data: rows, current_page: 1, last_page: 1 } } })
  })
  let cancelled = 0
  await page.route('**/order_operate/cancleOrder', call => {
    cancelled++
    return call.fulfill({ json: { code: 200 } })
  })
  // With the clock stopped, a slow machine can't let the half second pass between the taps.
  await page.clock.install()
  await page.reload()
  const buttons = page.getByRole('button', { name: '取消订单' })
  await buttons.nth(1).waitFor()
  await page.clock.pauseAt(Date.now() + 60_000)
  await buttons.first().tap()
  await expect.poll(() => buttons.count()).toBe(1)
  await page.clock.runFor(400) // longer than a double tap, which the frame ignores by itself
  await buttons.tap()
  await page.clock.runFor(1200)
  expect(cancelled).toBe(1)
  await buttons.tap()
  await expect.poll(() => cancelled).toBe(2)
})

test('an address picked after the phone has ended the app in the address book is the one that the order gets', async () => {
  const { page, tap, see } = await openPhone('#/pages/template/member_center/receive-award?gift_log_id=1', {
    as: '13800000001',
  })
  await tap('周小满')
  await see('添加收货地址')
  await page.reload()
  await tap('周爸爸')
  await see('提交订单')
  await see('周爸爸')
})
