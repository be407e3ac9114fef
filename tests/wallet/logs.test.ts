import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { app as server, logIn, people, resetState } from '../../sandbox'
import { changeBalance } from '../../sandbox/core/money'
import { statementOf } from '../../sandbox/areas/wallet/history'
import { sumOfAmounts } from '../../sandbox/core/rows'
import { isAt } from '../support/address'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { openApp, settle, shopper } from '../support/app'
import { nextCall } from '../support/presets'
import { logRows, openFirstRow, partner, wallet } from './support'

async function callAs(id: number, action: string, fields: Record<string, string> = {}) {
  const headers = { token: logIn(people.get(id)!).token }
  const reply = await server.request(`/api/${action}`, { method: 'POST', headers, body: new URLSearchParams(fields) })
  return (await reply.json()).data
}

test.each([1, 3, 2201])('the earlier lines of user %i explain every balance and never overdraw it', id => {
  resetState()
  for (const currency of ['balance', 'promotion', 'commission'] as const) {
    const lines = statementOf(people.get(id)!, currency)
    expect(sumOfAmounts(lines)).toBe(owned(id, currency))
    expect(Math.min(...lines.map((_, index) => sumOfAmounts(lines.slice(index))))).toBeGreaterThanOrEqual(0)
  }
})

test('a buyer’s receipt turns pending income into income', async () => {
  resetState()
  const before = await callAs(3, 'user_money/home')
  const { value } = await callAs(3, 'user_money/promotionFreezeShow', { id: '1003' })
  await callAs(1, 'order_operate/confirmReceipt', { order_id: '1003' })
  const after = await callAs(3, 'user_money/home')
  expect(after.promotion - before.promotion).toBeCloseTo(Number(value))
  expect(before.promotion_freeze_income_amount - after.promotion_freeze_income_amount).toBeCloseTo(Number(value))
})

test('a figure read on one page is the figure of all', async () => {
  const { tap, see, back } = await openApp(`${wallet}/wallet`, { as: shopper })
  await see('520.00')
  changeBalance(people.get(1)!, 'balance', 100, '领红包')
  await tap('能量余额')
  await see('521.00')
  nextCall('user_money/home', { does: 'code' })
  back()
  await see('总收入')
  await see('521.00')
})

test('a late money record doesn’t replace a newer one', async () => {
  const { tap, see } = await openApp(`${wallet}/wallet`, { as: shopper })
  await see('520.00')
  const older = holdReply('user_money/home')
  document.dispatchEvent(new Event('visibilitychange'))
  await tap('能量余额')
  await older.handled
  changeBalance(people.get(1)!, 'balance', 100, '领红包')
  await tap('充值')
  await see('确定充值')
  history.back()
  await see('521.00')
  await older.deliver()
  await see('521.00')
})

test('the balance log follows a confirmed category and period, and a row opens its entry', async () => {
  const { tap, press, see, sentTo } = await openApp(`${wallet}/balance`, { as: shopper })
  const asked = () => sentTo('user_money/balanceLog')
  await see('到店买单')
  expect(asked()).toEqual([{ page: '1', cate_id: '0', date_type: 'month', date_value: dayjs().format('YYYY-M') }])

  await tap('全部分类')
  await press('红包', 'radio')
  await tap('取消')
  await tap('全部分类')
  expect((await see('全部')).getAttribute('aria-checked')).toBe('true')
  await press('红包', 'radio')
  await tap('确定')
  await see('支出18.88 收入3.66')
  expect(logRows()).toHaveLength(2)

  await tap(dayjs().format('YYYY年M月'))
  await tap('按年选择')
  await press('确定')
  await vi.waitFor(() => expect(asked()).toHaveLength(3))
  expect(asked()[2]).toEqual({ page: '1', cate_id: '3', date_type: 'year', date_value: dayjs().format('YYYY') })

  await openFirstRow()
  await see('+3.66')
  await see('变动后余额')
})

test('the income log’s next page keeps the searched word, and an entry leads to its goods', async () => {
  const { tap, type, see, scrollDown, sentTo } = await openApp(`${wallet}/income`, { as: partner })
  await type('搜索', '分享')
  await tap('搜索')
  await type('搜索', '别的')
  await settle()
  await scrollDown()
  await vi.waitFor(() => expect(sentTo('user_money/promotionLog').at(-1)).toMatchObject({ page: '2', keyword: '分享' }))

  await openFirstRow()
  await see('下单用户：')
  await tap(/^x\d+$/)
  await vi.waitFor(() => expect(location.hash).toMatch(/goodsDetails\?id=\d+$/))
})

test('a partner who taps before the user record has come reaches the withdrawal form', async () => {
  const prepare = () => nextCall('User/index', { does: 'delay', ms: 400, times: 0 })
  const { tap, see } = await openApp(`${wallet}/income`, { as: partner, prepare })
  await see('1038.60')
  await tap('提现')
  await isAt(`${wallet}/cashApply?num=1038.60&source=promotion`)
})

test.each([
  [shopper, '立即申请', '#/pages/tools/partner/list'],
  [shopper, '残忍拒绝', `${wallet}/income`],
  ['13800000008', '确定', `${wallet}/income`],
])('%s is no partner and can’t withdraw income: %s', async (as, button, address) => {
  const { tap, see } = await openApp(`${wallet}/income`, { as })
  await tap('提现')
  await see('您还不是业务合伙人不可以提现哦')
  await tap(button)
  await settle()
  await isAt(address)
})

test.each([
  [shopper, ['社群业绩', '能量收益', '分红收益']],
  [partner, ['社群业绩', '能量收益', '公司收益', '分红收益']],
])('the account book of %s has a company tile only with a signed company', async (as, titles) => {
  const { see } = await openApp('#/pages/template/statistics/statistics', { as })
  const tiles = (await see('社群业绩')).closest('nav')!
  await settle()
  expect([...tiles.querySelectorAll('b')].map(title => title.textContent)).toEqual(titles)
})
