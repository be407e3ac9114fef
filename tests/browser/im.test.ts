import { expect, test } from 'vitest'
import { connectChat } from '../support/chatClient.mjs'
import { openPhone } from './phone.ts'

test('a message reaches the built app over its websocket and raises the chat tab’s badge', async () => {
  const { page } = await openPhone('#/pages/tabBar/user', { as: '13800000001' })
  const badge = page.locator('nav:visible button').nth(2).locator('.badge')
  await badge.waitFor()
  const before = Number(await badge.textContent())
  const friend = await connectChat(new URL(page.url()).origin, '13800000002')
  await friend.write('users_1', '晚上一起吃饭吗')
  friend.close()
  await expect.poll(() => badge.textContent()).toBe(String(before + 1))
})
