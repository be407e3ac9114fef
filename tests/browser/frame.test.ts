import { expect, test } from 'vitest'
import { boxOf, openPhone, scroller, swipeBack } from './phone.ts'

test('the page below keeps its scroll position, and an edge swipe returns to it', async () => {
  const { page, see } = await openPhone('#/pages/tabBar/index')
  await page.evaluate(() => (location.hash = '#/pages/private/private'))
  await see('隐私管理')
  await page.evaluate(() => {
    const long = document.createElement('div')
    long.style.cssText = 'flex:none;height:5000px'
    document.querySelector('.page:not(.under) .scroll > *')!.replaceWith(long)
  })
  await scroller(page).evaluate(element => (element.scrollTop = 1234))
  await page.evaluate(() => (location.hash = '#/pages/private/shareList'))
  await page.waitForSelector('[data-route="pages/private/shareList"]:not(.under)')
  await swipeBack(page)
  await page.waitForSelector('[data-route="pages/private/shareList"]', { state: 'detached' })
  expect(await scroller(page).evaluate(element => element.scrollTop)).toBe(1234)
  expect(await page.locator('.page').count()).toBe(2)
})

test('a centred popup has the width that its class names', async () => {
  const { page, tap } = await openPhone('#/pages/rereda/index', { as: '13800000001' })
  await tap(page.getByLabel('说明'))
  expect((await boxOf(page.locator('.van-popup').filter({ hasText: '什么是心声社区？' }))).width).toBe(312)
})
