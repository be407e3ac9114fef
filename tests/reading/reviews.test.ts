/*
 * Covers reviews of a book, the replies to them and the rewards readers give for them. Tests start
 * from a book's review page or the reader and go on to the detail page, the editor or the keypad;
 * the results are read from the screen, the sent requests and the balances. Balances are in cents
 * and a reward of x1 costs 100. Several pages can be in the document at once, so buttons with the
 * same text are filtered by what is shown.
 */
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { people } from '../../sandbox'
import { comments } from '../../sandbox/areas/reading/comments/tables'
import { changeBalance } from '../../sandbox/core/money'
import { isAt } from '../support/address'
import { isShown, openApp, pause, restartApp, settle, shopper } from '../support/app'
import { owned } from '../support/balances'
import { nextCall } from '../support/presets'
import { typePassword } from '../support/steps'
import { openReader } from './reader'

const balance = (id: number) => owned(id, 'balance')
/**
 * The options come after the default user, so a test can open the page as someone else.
 */
const openReviews = (id: number, options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/book/comment?id=${id}`, { as: shopper, ...options })
const rowOf = (text: HTMLElement) => within(text.closest('article')!)

test('a review folds above a weight of 150, and shows three replies and the count of more', async () => {
  const add = (content: string) => comments.add({ kind: 'book', subject: 1, user: 2, content, at: Date.now() })
  // A Chinese character weighs 2, so 75 of them reach exactly 150 and still fit. The added "!"
  // takes the second review over the limit.
  const [fits, long] = ['字'.repeat(75), `${'字'.repeat(75)}!`]
  const { see, gone } = await openReviews(1, { prepare: () => [fits, long].map(add) })
  expect(rowOf(await see(fits)).queryByText('展开')).toBeNull()
  const row = rowOf(await see(long))
  await user.click(row.getByText('展开'))
  expect(row.queryByText('展开')).toBeNull()
  await see('被你说动了，今晚就开始读。')
  await gone('一晚一章，这个办法好。')
  // This review has four replies; three are shown, and the line that leads to the rest names the
  // total.
  expect(screen.getAllByText(/^查看共/).map(line => line.textContent)).toEqual(['查看共4条回复>'])
})

test('a review is written, opened, liked and answered, and the list knows on return', async () => {
  const { see, tap, type, press, back } = await openReviews(9)
  // More than one page or editor can hold this button. The last visible one belongs to whatever
  // was opened last.
  const send = () => user.click(screen.getAllByText('发表').filter(isShown).at(-1)!)
  await see('暂无评论')
  await tap('发表对本书的看法')
  await type('发表对本书的看法...', '耐读')
  await send()
  await see('书评（1条）')
  await tap('评论')
  await see('评论（0条）')
  await pause() // sooner, the like would be taken for a second tap on the row
  await press('点赞')
  await see('1')
  await pause()
  await tap('回复 山有木兮')
  await type('回复 山有木兮', '再读一遍')
  await send()
  await see('评论（1条）')
  await vi.waitFor(() => expect(isShown(screen.getByPlaceholderText('回复 山有木兮'))).toBe(false))
  back()
  await see('山有木兮：')
})

test('an impatient tap on "发表" does not send the field that the published review has left empty', async () => {
  const { see, tap, type, back, sentTo } = await openReviews(9)
  await tap('发表对本书的看法')
  await type('发表对本书的看法...', '耐读')
  // Closes the editor but keeps its text, so the button can send it from the page.
  back()
  const send = await see('发表')
  send.click()
  await see('书评（1条）')
  // The same button is clicked again after the review has been published and its field emptied; a
  // second request would carry no text.
  send.click()
  await settle()
  expect(sentTo('book/commentAdd')).toHaveLength(1)
})

test('an unsent review outlasts the app, and another book has none', async () => {
  const { tap, type } = await openReviews(9)
  await tap('发表对本书的看法')
  await type('发表对本书的看法...', '耐读')
  const { see } = await restartApp()
  await see('耐读')
  const { openPage } = await import('@/kit/pages')
  // The draft belongs to book 9, so book 1 has to show its empty field.
  await openPage('pages/book/comment', { id: 1 })
  await see('发表对本书的看法')
})

test('the review page goes back when another review is stored', async () => {
  // The stored review has id 2 while the address asks for 1. The page must leave without
  // requesting comments for either.
  const bookComment = { id: 2, content: '别的书评', user: {} }
  const { sentTo } = await openApp('#/pages/book/commentDetail?bid=1&cid=1', { as: shopper, stored: { bookComment } })
  await isAt('tabBar/index')
  expect(sentTo('book/commentIndex')).toEqual([])
})

describe('a reward', () => {
  async function startReward(options?: Parameters<typeof openApp>[1]) {
    const app = await openReviews(2, options)
    await user.click(rowOf(await app.see('文字干净，没有一句多余的话。')).getByText('打赏'))
    await settle()
    return app
  }
  // Returns a function for prepare that brings user 1 from 52,000 cents to the given amount.
  const leaveWith = (cents: number) => () => changeBalance(people.get(1)!, 'balance', cents - 52_000, '')

  test('takes a whole number, and a top-up where the balance is short', async () => {
    const { see, tap, type } = await startReward({ prepare: leaveWith(50) })
    for (const amount of ['0', '01', '1.5', '-3']) {
      await type('输入其他数量', amount)
      await tap('好，赏了')
      await see('打赏数量需为正整数')
    }
    // One unit costs 1.00 and the balance is 0.50, so the top-up asks for the missing 0.50.
    for (const text of ['x1', '好，赏了', '去充值']) await tap(text)
    await isAt('template/wallet/invest?num=0.50')
  })

  test('asks for no top-up while the balance is unknown', async () => {
    // The balance request keeps failing. An unknown balance must not be read as zero, so the
    // keypad opens and the host decides.
    const { see, tap } = await startReward({ prepare: () => nextCall('user_money/home', { times: 9 }) })
    for (const text of ['x10', '好，赏了']) await tap(text)
    await see('请输入支付密码')
  })

  test('of the whole balance arrives at the writer', async () => {
    const app = await startReward({ prepare: leaveWith(1000) })
    for (const text of ['x10', '好，赏了']) await app.tap(text)
    await typePassword()
    await app.see('打赏成功')
    // Ten units are exactly the 1000 cents available, so an equal balance is enough. The writer,
    // user 5, gets the full amount.
    expect([balance(1), balance(5)]).toEqual([0, 53_000])
  })

  test("from a user without a pay password shows the host's refusal on the keypad", async () => {
    const app = await startReward({ prepare: () => (people.get(1)!.payPassword = '') })
    for (const text of ['x2', '好，赏了']) await app.tap(text)
    await typePassword()
    await app.see('请先设置支付密码')
    // The keypad must stay open behind the message, not close as it would after a payment.
    await app.see('请输入支付密码')
  })

  test('for a chapter comment whose answer is lost says so and opens the balance’s log', async () => {
    const app = await openReader('id=2&cid=2001', { prepare: () => nextCall('book/giveChengdou', { does: 'noCode' }) })
    await app.tapLink('章评')
    for (const text of ['打赏', 'x2', '好，赏了']) await app.tap(text)
    await typePassword()
    await app.see('没有收到支付结果，可能已经成功，请以余额为准')
    await app.see('余额明细')
    // Only one reward may have been sent despite the lost answer, and its type must say that it is
    // for a comment on a chapter, not for a review of the book.
    expect(app.sentTo('book/giveChengdou')).toMatchObject([{ type_key: 'section_comment', amount: '2' }])
  })
})
