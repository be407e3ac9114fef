import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { shops } from '../../../sandbox/areas/mall/shops'
import { shopBalance } from '../../../sandbox/areas/merchant/balance'
import { fulfil, markPaid, orders, toPay } from '../../../sandbox/areas/order/orders'
import { agree, apply } from '../../../sandbox/areas/order/refund/refunds'
import { yuan } from '../../../sandbox/core/money'
import { resetState } from '../../../sandbox/core/tables'
import { nextCall } from '../../support/presets'
import { field } from '../../support/steps'
import { openInOnlineShop } from './support'

const page = 'wallet/shopWallet'
const available = () => shopBalance(shops.get(2)!).available

async function openWithdrawal(amount: string) {
  const app = await openInOnlineShop(page)
  const before = available()
  await app.see(yuan(before))
  await app.press('提现')
  await vi.waitFor(() => expect(field('请输入企业名称').value).toBe('大理阿岚茶业有限公司'))
  await app.type('请填写金额', amount)
  return { ...app, before }
}

test('the wallet shows the new balance after a withdrawal', async () => {
  const { tap, see, before } = await openWithdrawal('12.34')
  await tap('提交申请')
  await tap('确定')
  await see(yuan(before - 1234))
  await see('-12.34')
})

test('after a lost answer the shop’s records show the withdrawal, and the form the new balance', async () => {
  const { tap, see, press, before } = await openWithdrawal('7.5')
  nextCall('withdraw/submit', { does: 'noCode' })
  await tap('提交申请')
  expect((await see('¥7.50')).closest('article')!.textContent).toMatch(/审核中.*订单号：TX/)
  expect(available()).toBe(before - 750)
  await press('返回')
  await see(`当前能量余额为${(before - 750) / 100}，`)
})

test('a recharge reaches the shop’s wallet', async () => {
  const { tap, see } = await openInOnlineShop(page)
  const before = available()
  await tap('充值')
  await see('确定充值')
  await user.type(screen.getByLabelText(/充值金额/), '66.6')
  await tap('确定充值')
  await tap('去支付')
  await see('充值成功,本次充值金额为：¥66.6元')
  await tap('确定')
  await see(yuan(before + 6660))
  await see('+66.60')
})

test('a sale is frozen until it is redeemed, and its refund takes it back', () => {
  resetState()
  const order = orders.get(2011)!
  const shop = shops.get(order.shop)!
  const start = shopBalance(shop)
  const cents = toPay(order)
  markPaid(order, 'balance')
  expect(shopBalance(shop)).toEqual({ ...start, frozen: start.frozen + cents })
  fulfil(order)
  expect(shopBalance(shop)).toEqual({ ...start, available: start.available + cents, income: start.income + cents })
  agree(apply(order, { type: 1, reason: '不想要了', explanation: '', pictures: [] }))
  expect(shopBalance(shop)).toEqual(start)
})
