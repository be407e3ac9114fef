import { expect, test } from 'vitest'
import { boxOf, openPhone, putFinger, scroller } from './phone.ts'

test('a long press in the viewer offers its menu, and a choice closes the viewer', async () => {
  const { page, see, tap } = await openPhone('#/pages/find/momentsDetail/momentsDetail?id=26', { as: '13800000001' })
  await tap(page.getByLabel('查看第2张图片'))
  await see('2 / 6')
  const finger = await putFinger(page, [195, 420])
  await page.waitForTimeout(700) // the press itself: the viewer reports it when the finger lifts
  await finger.lift()
  await tap('转发')
  await see('澄岫好友')
  await page.getByText('2 / 6').waitFor({ state: 'hidden' })
})

test('in the chat tab the title bar turns opaque at 50 px, and the comment box stands on the keyboard', async () => {
  const { page, see, tap } = await openPhone('#/pages/tabBar/chatNew', { as: '13800000001' })
  await tap(page.getByRole('button', { name: '朋友圈' }))
  await see('周末的院子，什么都开了')
  const title = page.getByRole('heading', { name: '朋友圈' })
  expect(await title.count()).toBe(0)
  await scroller(page).evaluate(element => element.scrollTo(0, 50))
  await title.waitFor()
  await scroller(page).evaluate(element => element.scrollTo(0, 400))
  expect((await boxOf(title)).y).toBeGreaterThanOrEqual(0)

  await tap('向日葵是我给的种子吧')
  await page.locator('textarea:focus').waitFor()
  await page.setViewportSize({ width: 390, height: 480 }) // as under a keyboard
  await page.keyboard.type('也给我一包')
  await expect.poll(async () => (await page.getByLabel('回复周小满').boundingBox())!.y).toBeLessThanOrEqual(440)
  await tap('发送')
  await page.getByRole('listitem').filter({ hasText: '也给我一包' }).waitFor()
})
