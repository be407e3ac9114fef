/*
 * Checks the feed inside the chat tab: its paging, its restart when 朋友圈 is tapped again, and the
 * count of unread news.
 */
import { expect, test, vi } from 'vitest'
import { isAt } from '../../support/address'
import { openApp, settle, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { articles, garden } from './support'

async function openFeedInTab() {
  const app = await openApp('#/pages/tabBar/chatNew', { as: shopper })
  await app.tap('朋友圈')
  await app.see(garden)
  return app
}

test('the feed pages on, asks again past its end, and starts anew when chosen; a late page is dropped', async () => {
  const { tap, scrollDown, sentTo } = await openFeedInTab()
  // Ten moments are there at first. The scrolls fetch pages 2, 3 and 4; page 4 is empty, so the
  // last scroll asks for 4 again instead of moving on to 5.
  for (const count of [20, 25, 25, 25]) {
    await scrollDown()
    await settle()
    expect(articles()).toHaveLength(count)
  }
  expect(sentTo('chat_moments/index').map(({ page }) => page)).toEqual(['1', '2', '3', '4', '4'])

  await tap('朋友圈')
  await vi.waitFor(() => expect(articles()).toHaveLength(10))
  // The old list's second page is held until the feed has started anew. If it were still appended,
  // there would be 20 articles.
  const secondPage = holdReply('chat_moments/index')
  await scrollDown()
  await secondPage.handled
  await tap('朋友圈')
  await settle()
  await secondPage.deliver()
  expect(articles()).toHaveLength(10)
})

test('news that have been read leave the feed’s bar and the tab’s number', async () => {
  const { tap, see, gone, back } = await openFeedInTab()
  const entry = async () => (await see('朋友圈')).closest('button')!.textContent
  expect(await entry()).toContain('3')
  await tap('3条新消息')
  await isAt('find/message/message')
  await see('下次带上我')
  back()
  await isAt('tabBar/chatNew')
  await see(garden)
  await gone('3条新消息')
  expect(await entry()).not.toContain('3')
})
