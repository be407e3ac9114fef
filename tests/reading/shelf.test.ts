import { expect, test, vi } from 'vitest'
import { comments } from '../../sandbox/areas/reading/comments/tables'
import { openApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'

test('a book opens on its cover or on the chapter read last, and the home follows what was read', async () => {
  const { see, tap, back } = await openApp('#/pages/book/index', { as: shopper })
  await see('1.2万人正在阅读')
  for (const [name, query] of [
    ['小店经营笔记', 'id=1&cid='],
    ['诗经', 'id=2&cid=2012'],
  ] as const) {
    await tap(name)
    await see('菜单')
    expect(location.hash).toBe(`#/pages/book/read?${query}`)
    await settle()
    back()
    await see('书架')
  }
  await tap('个人中心')
  await see('4本在读')
})

test("a late page of the shelf doesn't appear under another tab", async () => {
  const { see, gone, tap, scrollDown } = await openApp('#/pages/book/index', { as: shopper })
  await see('论语')
  const secondPage = holdReply('book/index')
  await scrollDown()
  await tap('阅读中')
  await see('免费阅读剩余18天')
  await secondPage.deliver()
  await gone('千字文')
})

test.each([
  [shopper, 1],
  ['13800000003', 0],
])('%s opens the personal centre without a list request, and sees %i offers of the year card', async (as, offers) => {
  const { see, sentTo } = await openApp('#/pages/book/index?type=3', { as })
  await see(/分钟$/)
  await vi.waitFor(() => expect(document.querySelectorAll('[alt=开通年卡]')).toHaveLength(offers))
  expect(sentTo('book/index')).toEqual([])
})

test.each([
  ['reading', ['读到3%', '读到100%']],
  ['collect', ['幽梦影', '免费阅读剩余18天']],
  ['tiyan', ['读到31%', '18天后到期']],
  ['cmt', ['在读·0%', '已读完·22分钟']],
])('the list "%s" shows %j', async (page, texts) => {
  const prepare = () => comments.add({ kind: 'book', subject: 13, user: 1, content: '好', at: Date.now() })
  const { see } = await openApp(`#/pages/book/${page}`, { as: shopper, prepare })
  for (const text of texts) await see(text)
})
