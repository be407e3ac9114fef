/*
 * Checks what the refund pages show for sandbox refunds in various states, and how the time left
 * is worded. Tests first wait with `see` until the page has loaded; shownOf then looks once and
 * narrows a list to the texts present, so one comparison covers both what is offered and what is
 * not.
 */
import { expect, test } from 'vitest'
import { timeLeftText } from '@/areas/order/refund/older/deadline'
import { reject, refunds } from '../../../sandbox/areas/order/refund/refunds'
import { openApp, settle, shopper } from '../../support/app'
import { pullDown } from '../../support/steps'
import { nextOrderCall } from '../support'

const openDetail = (id: number, prepare?: () => unknown) =>
  openApp(`#/pages/template/afterService/afterDetail?or_id=${id}`, { as: shopper, prepare })
const shownOf = (texts: string[]) => texts.filter(text => document.body.textContent.includes(text))

test.each([
  ['applied', 1, 'done done open open', []],
  ['revoked', 7, 'done done failed open', []],
  ['refused', 5, 'done done failed open', []],
  ['an agreed return', 2, 'done done done open', ['填写单号']],
  ['a return under way', 3, 'done done done open', ['查看物流']],
  ['refunded', 4, 'done done done done', []],
])('%s: refund %i has the steps "%s" and offers %j', async (_, id, steps, offers) => {
  const { see } = await openDetail(id)
  await see('退款流程')
  expect([...document.querySelectorAll('.steps > li')].map(step => step.className).join(' ')).toBe(steps)
  expect(shownOf(['填写单号', '查看物流'])).toEqual(offers)
})

test('an agreed refund without a return shows no address', async () => {
  // Refund 2 is an agreed return; type 1 turns it into a refund of money alone, with nothing to
  // send back.
  const { see } = await openDetail(2, () => (refunds.get(2)!.type = 1))
  await see('退款流程')
  expect(shownOf(['请将商品寄回以下地址'])).toEqual([])
})

test("a refused or empty reload keeps the page without a word; the next one brings the merchant's reason", async () => {
  const { see } = await openDetail(1)
  await see('等待商家处理')
  // The first reply is a refusal, the second a success without data. Neither may clear the page or
  // show a message.
  for (const outcome of [{ msg: '系统繁忙' }, { code: 200 }]) {
    nextOrderCall('orderRefundApplyView', outcome)
    await pullDown()
    await settle()
    expect(shownOf(['等待商家处理', '系统繁忙'])).toEqual(['等待商家处理'])
  }
  reject(refunds.get(1)!, '快件已在派送中')
  await pullDown()
  await see('快件已在派送中')
})

// Without an order in the address, refund 1 can be revoked but not changed.
test.each([
  ['or_id=1&order_id=2005&is_under=1', '退款申请中', ['修改申请', '撤销申请']],
  ['or_id=1', '退款申请中', ['撤销申请']],
  ['or_id=5&order_id=1006&is_under=1', '商家拒绝', ['平台介入', '修改申请']],
  ['or_id=7&order_id=1007&is_under=1', '已撤销', []],
  ['or_id=2&order_id=2020&is_under=1', '商家同意退款,退款成功', []],
])('the older detail with %s reads %s and offers %j', async (query, state, offers) => {
  const { see } = await openApp(`#/pages/template/AftersalesService/refundApply?${query}`, { as: shopper })
  await see('店铺名称：')
  await see(state)
  expect(shownOf(['平台介入', '修改申请', '撤销申请'])).toEqual(offers)
})

// The deadline is in seconds and the present in milliseconds: 1_000_999 counts as second 1000.
// Leftover seconds are dropped, so 90_061 reads as 1 day, 1 hour and 1 minute, and only a passed
// deadline has expired.
test.each([
  [86_400 + 3600 + 61, '还剩:01天01时01分'],
  [120 * 86_400, '还剩:120天00时00分'],
  [86_399, '还剩:00天23时59分'],
  [0, '还剩:00天00时00分'],
  [-1, '已到期'],
])('a deadline %i seconds away reads %s', (seconds, text) => expect(timeLeftText(1000 + seconds, 1_000_999)).toBe(text))

test.each([
  [2, ['还剩:']],
  [3, []],
])('the return step of refund %i has a countdown only with a deadline', async (id, texts) => {
  const { see } = await openApp(`#/pages/template/AftersalesService/inputLogistics?or_id=${id}`, { as: shopper })
  await see('我要寄件')
  expect(shownOf(['还剩:', '已到期'])).toEqual(texts)
})
