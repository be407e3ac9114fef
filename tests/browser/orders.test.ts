import { expect, test } from 'vitest'
import { drag, openPhone } from './phone.ts'

test('a finger turns from tab to tab, and each keeps its place', async () => {
  const { page } = await openPhone('#/pages/order/order_list', { as: 'demo@example.com' })
  const turnedTo = (tab: string) => page.getByRole('tab', { name: tab, selected: true }).waitFor()
  const pane = page.locator('.scroll[aria-label="全部"]')
  const place = () => pane.evaluate(element => element.scrollTop)
  await pane.locator('article').first().waitFor()
  await drag(page, [195, 700], [195, 200])
  await page.waitForTimeout(500)
  const before = await place()
  expect(before).toBeGreaterThan(300)
  await drag(page, [340, 500], [60, 510])
  await turnedTo('待付款')
  await page.getByText('没有待付款的订单').waitFor()
  await drag(page, [60, 500], [340, 510])
  await turnedTo('全部')
  expect(await place()).toBe(before)
})
