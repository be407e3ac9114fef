/*
 * Takes one user through a top-up, a withdrawal and its payout on the panel, then back through the
 * pages to the balance. The amounts build on each other, so the order of the steps matters: 520.00
 * and 80 make 600.00, and less 123.45 that leaves 476.55.
 */
import { test } from 'vitest'
import { openPhone } from './phone.ts'
import { onPanel } from './sandbox.ts'

test('a user tops up, withdraws and follows the withdrawal until it is paid out', async () => {
  const { page, see, tap } = await openPhone('#/pages/tabBar/user', { as: '13800002202' })
  const top = page.locator('.page:not(.under)').last()
  const button = (name: string) => top.getByRole('button', { name, exact: true })

  await see('520.00')
  await tap(top.getByRole('button', { name: /^能量余额/ }))
  await see('可用余额（能量）')
  await tap(button('充值'))
  await top.getByLabel('充值金额').fill('80')
  for (const text of ['确定充值', '去支付', 'Paid', '确定']) await tap(text)
  await see('600.00')
  await see('+80.00')

  await tap(button('提现'))
  await see('当前能量余额为600，')
  await top.getByLabel('提现金额').fill('123.45')
  // The test doesn't type this value: it waits until the page has filled it in, and only then
  // submits.
  await page.waitForFunction(() => [...document.querySelectorAll('input')].some(({ value }) => value === '法人'))
  for (const text of ['提交申请', '确定']) await tap(text)
  await see('476.55')
  await tap(button('提现'))
  await tap('提现记录')
  await see('审核中')

  await onPanel('Withdrawals', 1, 'Pay out')
  await tap(button('返回'))
  await tap('提现记录')
  await top.getByRole('article').filter({ hasText: '¥123.45' }).getByText('已打款').waitFor()
  for (const below of ['提交申请', '可用余额（能量）', '我的账本']) {
    await tap(button('返回'))
    await see(below)
  }
  await see('476.55')
})
