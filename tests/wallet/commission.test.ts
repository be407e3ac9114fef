import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { openApp } from '../support/app'
import { loseReply, nextCall } from '../support/presets'
import { partner } from './support'

const openReport = (prepare?: () => unknown) =>
  openApp('#/pages/share-income-statistics/share-income-statistics', { as: partner, prepare })

test('the commission moves into the balance after a question, and only once', async () => {
  const { tap, see, sentTo } = await openReport()
  for (const button of ['提现到能量余额', '取消', '提现到能量余额', '确定']) await tap(button)
  await vi.waitFor(async () => expect((await see('可提现金额(元)')).closest('button')!.textContent).toContain('0.00'))
  await tap('提现到能量余额')
  await see('暂无可提现佣金')
  expect([sentTo('share/withdraw'), sentTo('share/stat')]).toEqual([[{}], [{}]])
  expect(owned(3, 'balance')).toBe(52000 + 28650)
})

test('after a lost answer the button works again only once the amount has been read', async () => {
  const { tap, see, gone } = await openReport()
  await tap('提现到能量余额')
  loseReply('share/withdraw')
  loseReply('share/stat')
  await tap('确定')
  await gone('提现到能量余额')
  await tap('重新加载')
  await tap('提现到能量余额')
  await see('暂无可提现佣金')
})

test('a refused summary can be retried; a table keeps its period when its type changes', async () => {
  const { tap, see } = await openReport(() => nextCall('share/stat', { does: 'code', msg: '系统繁忙' }))
  await see('获取参数失败')
  await tap('重新加载')
  const count = async () => (await see('付款笔数')).previousElementSibling!.textContent
  const seen = [await count()]
  await user.click(screen.getAllByText('近30日')[0]!)
  seen.push(await count())
  await tap('社群佣金')
  seen.push(await count())
  expect(seen.slice(1)).toEqual(['26', '13'])
})

test('a table whose figures are lost says so, and loads them again', async () => {
  const { tap, see } = await openReport(() => loseReply('share/directRebate'))
  await tap('重新加载')
  await see('付款笔数')
})

test('the late orders of the previous tab are dropped', async () => {
  const { press, see } = await openApp('#/pages/shar-order-all-detail/shar-order-all-detail', { as: partner })
  await see('加载更多')
  const late = holdReply('share/rebateOrderList')
  await press('已失效', 'tab')
  await late.handled
  await press('已结算', 'tab')
  await see('加载更多')
  await late.deliver()
  const cards = [...document.querySelectorAll('article')].map(card => card.textContent)
  expect(cards).toEqual(Array(10).fill(expect.stringMatching(/已结算.*收入金额/)))
})
