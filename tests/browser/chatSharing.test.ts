/*
 * Plays three kinds of sharing through on emulated phones, each logged in to an account of its
 * own. One phone sends a red packet, a kept film or a card for goods, and the test then looks for
 * it on the friend's phone. The red packet also travels back, as the sender has to learn of the
 * claim. The accounts come in pairs: 13800001451 chats with users_1, who logs in as 13800000001.
 */
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

const friendsPhone = () => openPhone('#/pages/chat/chat/chat?username=users_1', { as: '13800001451' })

test('a red packet goes from one phone to the other, and both see the claim', async () => {
  const sender = await friendsPhone()
  const receiver = await openPhone('#/pages/chat/chat/chat?username=users_1451', { as: '13800000001' })
  await sender.tap(sender.page.getByLabel('更多功能'))
  await sender.tap(sender.page.locator('footer').getByText('红包', { exact: true }))
  await sender.page.getByPlaceholder('0.00').fill('6.66')
  await sender.page.getByLabel('祝福语').fill('请你喝茶')
  await sender.tap(sender.page.getByRole('button', { name: '发红包' }))
  await sender.tap('去支付')
  await sender.see('请输入支付密码')
  // The digits go to the page as bare key presses, not into a field, so the prompt must have been
  // seen first.
  await sender.page.keyboard.type('111111')

  await receiver.tap('请你喝茶')
  await receiver.tap(receiver.page.getByLabel('开红包'))
  await receiver.see('已存入能量收益可用于发红包')
  await expect.poll(() => sender.page.locator('[role=log] [id^=m]').last().textContent()).toBe('山有木兮领取了你的红包')
})

test('a kept film is sent to a friend, who can seek in it', async () => {
  const { page, see, tap } = await openPhone('#/pages/chat/collect/collect', { as: '13800000001' })
  await tap(page.getByRole('article').filter({ hasText: '视频' }).getByLabel('转发'))
  for (const text of ['唐小糖', '发送']) await tap(text)
  await see('已发送')

  const friend = await friendsPhone()
  await friend.tap(friend.page.getByRole('img', { name: '视频' }))
  const video = friend.page.locator('video')
  // A video's width is 0 until its metadata has loaded, so this also waits for a film that can be
  // sought in.
  await expect.poll(() => video.evaluate((film: HTMLVideoElement) => film.videoWidth)).toBe(360)
  const reached = await video.evaluate(async (film: HTMLVideoElement) => {
    // A browser moves a position it can't reach to the nearest one it can, so a film that can't be
    // sought this far ends up below 8.
    film.currentTime = 8
    await new Promise(done => (film.onseeked = done))
    return film.currentTime
  })
  expect(reached).toBeGreaterThanOrEqual(8)
})

test('goods are shared from the mall, and their card leads back to them', async () => {
  const { page, see, tap } = await openPhone('#/pages/template/goodsDetails/goodsDetails?id=2', { as: '13800000001' })
  await tap(page.getByLabel('分享').first())
  for (const text of ['澄岫好友', '唐小糖', '发送']) await tap(text)
  await see('已发送')

  const friend = await friendsPhone()
  await friend.tap('澄岫商城')
  await friend.page.waitForURL(/goodsDetails\?id=2&code=\w/)
})
