import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { flick, openPhone, standStill } from './phone.ts'

/** Runs in the page: the characters that lie whole on the current page, and those that its edges cut. */
function readPage() {
  const sheet = document.querySelector('.page:not(.under) .current')!
  const chapter = sheet.querySelector('.chapter')!
  const { left, right } = sheet.getBoundingClientRect()
  const { top, bottom } = chapter.getBoundingClientRect()
  const found = { title: chapter.querySelector('h2')!.textContent, all: '', whole: '', cut: '', isFull: false }
  const range = document.createRange()
  const walker = document.createTreeWalker(chapter, NodeFilter.SHOW_TEXT)
  while (walker.nextNode())
    for (const { 0: letter, index } of walker.currentNode.textContent!.matchAll(/\S/g)) {
      range.setStart(walker.currentNode, index)
      range.setEnd(walker.currentNode, index + 1)
      const box = range.getBoundingClientRect()
      // A large font's box is a little higher than its line.
      const slack = box.height / 10
      const isWhole = box.left >= left && box.right <= right && box.top > top - slack && box.bottom < bottom + slack
      found.all += letter
      if (box.right <= left || box.left >= right) continue
      found[isWhole ? 'whole' : 'cut'] += letter
      found.isFull ||= bottom - box.bottom < box.height / 2
    }
  return found
}

async function turn(page: Page) {
  await flick(page, [320, 400], [80, 410])
  await page.locator('.page-stack:not(.is-moving)').waitFor()
}

/** Reads on to the chapter's end, which must show every character whole and once. Returns how many pages were full. */
async function readChapter(page: Page, title: string) {
  let fullPages = 0
  for (let seen = ''; ; await turn(page)) {
    const found = await page.evaluate(readPage)
    seen += found.whole
    if (found.isFull) fullPages++
    expect(found).toMatchObject({ title, cut: '' })
    expect(found.all.slice(0, seen.length)).toBe(seen)
    if (seen === found.all) return fullPages
  }
}

test('a book is read line by line from its cover to its locked chapter, and on once the card is bought', async () => {
  const { page, see, tap } = await openPhone('#/pages/book/index', { as: '13800002801' })
  await page.evaluate(() => Object.assign(localStorage, { fontPercent: 130, bookFontSize: 25 }))
  await page.reload()
  await tap('小店经营笔记')
  await page.locator('.current .chapter').waitFor()
  await turn(page)
  expect(await readChapter(page, '第一章 开门之前')).toBeGreaterThan(0)
  await turn(page)
  await readChapter(page, '第二章 一本账')
  expect(await page.title()).not.toBe('script ran')

  const firstLine = (await page.evaluate(readPage)).whole.slice(0, 6)
  for (const text of ['菜单', '夜间', '字体']) await tap(text)
  for (let size = 25; size > 12; size--) await page.getByText('A-').tap()
  await see('12')
  await standStill(page)
  expect((await page.evaluate(readPage)).whole).toContain(firstLine)
  await page.touchscreen.tap(200, 200)
  await standStill(page)
  while (!(await page.evaluate(readPage)).title.startsWith('第三章')) await turn(page)
  for (const title of ['第三章 留白', '第四章 一句话']) {
    await readChapter(page, title)
    await turn(page)
  }
  await readChapter(page, '第五章 第一位客人')
  await turn(page)

  for (const text of ['确定购买', '能量余额', '去支付']) await tap(text)
  await see('请输入支付密码')
  await page.keyboard.type('111111')
  await tap(page.getByAltText('购买成功'))
  await turn(page)
  await page.getByRole('heading', { level: 1, name: '第六章 进货' }).waitFor()
  await tap(page.getByLabel('返回').last())
  await see('免费阅读剩余30天')
  await tap(page.locator('.book-card').first())
  await page.getByRole('heading', { level: 1, name: '第六章 进货' }).waitFor()
})

test('text that was copied from a web page has the colour of the paper behind it', async () => {
  const { page } = await openPhone('#/pages/book/read?id=1&cid=1002', { as: '13800000001' })
  await page.locator('.current').getByText('上封信寄出以后').waitFor()
  const backgrounds = await page
    .locator('.current .rich-text *')
    .evaluateAll(all => all.map(element => getComputedStyle(element).backgroundColor))
  expect([...new Set(backgrounds)]).toEqual(['rgba(0, 0, 0, 0)'])
})
