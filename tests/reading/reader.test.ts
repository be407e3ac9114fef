/*
 * Tests the book reader: its text helpers on their own, then turning pages, jumping, font size,
 * bookmarks, collecting and comments in the running app. Page positions come from a faked layout
 * in which each chapter has pageCount pages, and shownPage gives them as "title page". Opening a
 * chapter also fetches its neighbours, so many tests first wait with hasRead; otherwise a turn
 * would meet a chapter still loading. Held and refused replies then create the moments when a
 * neighbour is late or missing.
 */
import { screen } from '@testing-library/dom'
import { describe, expect, test, vi } from 'vitest'
import { bookmarkTitle, cleanBody } from '@/areas/reading/reader/body'
import { textWindowHeight } from '@/areas/reading/reader/geometry'
import { collectedBooks } from '../../sandbox/areas/reading/books/tables'
import { isAt } from '../support/address'
import { pause, settle } from '../support/app'
import { holdReply } from '../support/holdReply'
import { logInAgain } from '../support/logInAgain'
import { longPress } from '../support/longPress'
import { refuseOnce } from '../support/presets'
import { backward, dragThrough, forward, openReader, reach, shownPage } from './reader'

const barTitle = () => document.querySelector('.page:not(.under) h1')!.textContent

// A line is 33 px high and 56 px are not available for text. The rest is rounded to the nearest
// whole number of lines: 17.5 gives 18 lines or 594 px, 17.4 gives 17 lines or 561 px.
test.each([
  [17.5, 594],
  [17.4, 561],
])('room for %f lines gives a text window of %i px', (lines, height) =>
  expect(textWindowHeight(56 + lines * 33)).toBe(height),
)

// Sizes and line heights that end in a semicolon go, while other styles stay. Of the two fonts
// only Times New Roman is dropped. A size without a closing semicolon is left as it is.
test.each([
  ['<p style="font-size: 18px;line-height:1.5em ;color:red">', '<p style="  color:red">'],
  ['<font face="Times New Roman"><font face="宋体">', '<font  ><font face="宋体">'],
  ['<p style="font-size:18px">', '<p style="font-size:18px">'],
])('cleaning %s', (html, cleaned) => expect(cleanBody(html)).toBe(cleaned))

// The name is cut at 20 characters: "甲&乙" takes three, which leaves 17 of the 30 that follow.
// Style rules don't count as text, entities are decoded, and a body without text falls back to the
// chapter's title.
test.each([
  [`<style>p{}</style><p style="color:red">甲&amp;乙</p><p>${'丙'.repeat(30)}</p>`, `甲&乙${'丙'.repeat(17)}`],
  ['<img src="a.png">', '插图'],
])('a bookmark is named by the visible text of %s', (body, name) =>
  expect(bookmarkTitle({ title: '插图', body })).toBe(name),
)

describe('turning', () => {
  test('leads from the cover through the chapters and back, and reports each chapter', async () => {
    const { sentTo, hasRead } = await openReader('id=1&cid=', { pageCount: 2 })
    await hasRead(1002)
    expect(barTitle()).toBe('')
    await forward()
    await vi.waitFor(() => expect(barTitle()).toBe('第一章 开门之前'))
    await forward()
    await forward()
    await reach('第二章 一本账 1')
    await backward()
    // Turning back enters a chapter at its last page, here the second of two, and not at its
    // start.
    await reach('第一章 开门之前 2')
    await backward()
    await backward()
    await vi.waitFor(() => expect(barTitle()).toBe(''))
    // A chapter is reported each time it is entered, so 1001 comes twice. The cover and turns
    // within a chapter report nothing.
    expect(sentTo('book/readUpdate').map(fields => fields.section_id)).toEqual(['1001', '1002', '1001'])
  })

  test('a drag that turns round turns nothing, and a tap opens the menu', async () => {
    const { see, tap } = await openReader('id=2&cid=2001', { pageCount: 3 })
    // The finger ends 150 px left of its start but was moving back when lifted, so no page turns.
    // The next drag covers only 2 px and turns nothing either.
    await dragThrough(300, 100, 150)
    await dragThrough(300, 298)
    await pause()
    expect(shownPage()).toBe('周南·关雎 1')
    document.querySelector<HTMLElement>('.current p')!.click()
    await tap('字体')
    await see('字体大小')
  })

  // The columns are a label, the query, the neighbour to wait for, the last page that may be
  // reached and the message. With two pages to a chapter, the first turn shows page 2 and the
  // second has to stop there. For the last chapter the neighbour is the one before it.
  test.each([
    ['a card', 'id=3&cid=3002', 3003, '为政篇 2', '购买月读卡阅读全文'],
    ['the printed book', 'id=5&cid=5002', 5003, '卷二 2', '后续精彩内容'],
    ['the last chapter', 'id=13&cid=13003', 13_002, '第三篇 2', '已经是最后一章'],
  ])('two quick turns stop at %s', async (_, query, neighbour, last, told) => {
    const { see, hasRead } = await openReader(query, { pageCount: 2 })
    await hasRead(neighbour)
    await forward()
    await forward()
    await see(told)
    await pause()
    expect(shownPage()).toBe(last)
  })

  test('waits for a chapter that is on its way, and asks again for one that failed', async () => {
    const { see, hasRead } = await openReader('id=2&cid=2001')
    await hasRead(2002)
    // Set before the turn because arriving at the second chapter is what makes the reader ask for
    // the third.
    const third = holdReply('book/sectionDetail')
    await forward()
    await third.handled
    await forward()
    await pause()
    expect(shownPage()).toBe('周南·葛覃 1')
    // The third chapter's request is already handled, so the refusal hits the next one, for the
    // fourth.
    refuseOnce('book/sectionDetail', '操作失败')
    await third.deliver()
    // No further drag is needed: the turn made while the chapter was loading is carried out when
    // it arrives.
    await reach('周南·卷耳 1')
    await see('操作失败')
    await forward()
    await reach('周南·樛木 1')
  })

  test('finds the neighbours of a chapter far down the list, and goes on past the end of a list page', async () => {
    const { sentTo } = await openReader('id=2&cid=2250', { pageCount: 2 })
    // While no page is shown there is no match and slice throws, so waitFor tries again. The first
    // word of the result is the chapter's title.
    const [first] = await vi.waitFor(() => /^\S+/.exec(shownPage())!.slice())
    await backward()
    await vi.waitFor(() => expect(sentTo('book/readUpdate').at(-1)).toEqual({ section_id: '2249' }))
    expect(shownPage()).toMatch(/ 2$/)
    await forward()
    await reach(`${first} 1`)
    await forward()
    await forward()
    await vi.waitFor(() => expect(sentTo('book/readUpdate').at(-1)).toEqual({ section_id: '2251' }))
    // Fixes the number of list requests needed to find chapter 2250 and its neighbours; loading
    // more of the list would raise it.
    expect(sentTo('book/sectionIndex')).toHaveLength(6)
  })
})

test('a locked first chapter brings its popup only once the cover is turned', async () => {
  const { see, gone, hasRead } = await openReader('id=6')
  await hasRead(6001)
  // The chapter has been read and is known to be locked, yet nothing may cover the book's cover.
  await gone('温馨提示')
  await forward()
  await see('温馨提示')
})

test('a reader without its chapter list offers a retry', async () => {
  const { tap } = await openReader('id=2&cid=2002', {
    prepare: () => refuseOnce('book/sectionIndex', '操作失败'),
  })
  await tap('重新加载')
  await reach('周南·葛覃 1')
})

test('a refused jump leaves the page as it was, and the printed book can be asked for by phone', async () => {
  const { tap, see, gone, back, fromMenu, asked } = await openReader('id=3&cid=3001', { pageCount: 2 })
  await forward()
  // Page 2 is chosen on purpose: a jump that reset the reader would show page 1 at the end.
  await reach('学而篇 2')
  await fromMenu('目录')
  await tap('里仁篇')
  await tap('线下借阅')
  await gone('温馨提示')
  await tap('立即呼叫')
  await vi.waitFor(() => expect(asked.at(-1)!.kind).toBe('call'))
  expect(shownPage()).toBe('学而篇 2')
  await (await import('@/kit/pages')).openPage('pages/template/contact/contact')
  await see('联系我们')
  back()
  await settle()
  // The offer to call must still be there after another page was opened over the reader and
  // closed.
  await see('立即呼叫')
})

test('of two jumps the later one wins, whichever is answered first', async () => {
  const { tap, fromMenu, hasRead } = await openReader('id=2&cid=2001')
  await hasRead(2002)
  await fromMenu('目录')
  // Catches the first jump's chapter. The second jump is answered at once, and the late answer
  // must not replace it.
  const first = holdReply('book/sectionDetail')
  await tap('周南·桃夭')
  await fromMenu('目录')
  await tap('周南·汉广')
  await reach('周南·汉广 1')
  await first.deliver()
  expect(shownPage()).toBe('周南·汉广 1')
})

// The columns are the stored size, the button, the size afterwards and how often the chapter is
// requested. 25 and 12 are the limits, so pressing on changes nothing and one request is enough.
// 40 lies outside them and is not used as a starting point; the press gives 20 and the chapter is
// fetched again.
test.each([
  [25, 'A+', 25, 1],
  [12, 'A-', 12, 1],
  [40, 'A+', 20, 2],
])('a stored size of %i and "%s" give %i', async (bookFontSize, button, size, reads) => {
  const { tap, see, fromMenu, sentTo } = await openReader('id=2&cid=2001', { stored: { bookFontSize } })
  await fromMenu('字体')
  await tap(button)
  await see(String(size))
  await settle()
  expect(localStorage.bookFontSize).toBe(String(size))
  expect(sentTo('book/sectionDetail').filter(({ id }) => id === '2001')).toHaveLength(reads)
})

test('bookmarks are added, followed and deleted', async () => {
  const { tap, see, press, fromMenu } = await openReader('id=2&cid=2001')
  await fromMenu('添加书签')
  await see('添加书签成功')
  await fromMenu('书签')
  await longPress(await screen.findByRole('button', { name: '关关雎鸠，在河之洲。窈窕淑女，君子好逑。' }))
  await tap('确定')
  await see('删除成功')
  await press('桃之夭夭，灼灼其华。之子于归，宜其室家。')
  await reach('周南·桃夭 1')
})

describe('"收藏" keeps a book that is collected already', () => {
  // Looks for the row of user 1 and book 2 in the table. A tap that toggled would remove it and
  // make this false.
  const isCollected = () => !!collectedBooks.find(({ user, book }) => user === 1 && book === 2)

  test('for a guest who logs in', async () => {
    const { see, fromMenu } = await openReader('id=2', { as: undefined })
    await fromMenu('收藏')
    await isAt('#/pages/login/login')
    await pause()
    await logInAgain(1)
    await see('收藏成功')
    expect(isCollected()).toBe(true)
  })

  test("when the book's record didn't load", async () => {
    const { see, fromMenu } = await openReader('id=2', { prepare: () => refuseOnce('book/detail', '操作失败') })
    await fromMenu('收藏')
    await see('收藏成功')
    expect(isCollected()).toBe(true)
  })
})

test('the menu collects the book and remembers the night', async () => {
  const { see, fromMenu, tap } = await openReader('id=1')
  await fromMenu('收藏')
  await see('收藏成功')
  await fromMenu('夜间')
  await see('白天')
  // The value is stored as JSON, so the quotes belong to it.
  expect(localStorage.bookBgcTag).toBe('"black"')
  await pause()
  await tap('取消收藏')
  await see('取消收藏成功')
})

test("a chapter's links like it, share it and open its own comments", async () => {
  const { see, gone, tap, press, type, tapLink, hasRead, asked, sentTo } = await openReader('id=1&cid=1001')
  await hasRead(1002)
  await tapLink('点赞(4)')
  await see('点赞(5)')
  await tapLink('章评')
  await see('本章评论（4）')
  await press('关闭')
  await forward()
  await reach('第二章 一本账 1')

  // With the answer held, the panel shows what it has at once; comments left from the first
  // chapter would be visible here.
  const comments = holdReply('book/commentIndex')
  await tapLink('章评')
  await gone('开篇这几句，读一次喜欢一次。')
  await comments.deliver()
  await type('发表对本章的看法', '算得明白')
  await tap('发表')
  await see('本章评论（3）')
  // The comment must go to chapter 1002, which was turned to, although the panel was first opened
  // for 1001.
  expect(sentTo('book/commentAdd')).toEqual([{ type_key: 'section', type_val: '1002', content: '算得明白' }])
  await press('关闭')

  await tapLink('分享')
  await tap('微信好友')
  // The id joins book and chapter with a comma, whereas the path for WeChat carries them as two
  // parameters.
  expect(JSON.parse(localStorage.shareData)).toMatchObject({ source: 'chapter', id: '1,1002', title: '第二章 一本账' })
  await vi.waitFor(() => expect(asked.at(-1)!.fields.path).toBe('/pagesBook/read?id=1&cid=1002'))
})
