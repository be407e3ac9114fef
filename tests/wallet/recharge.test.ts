import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { payBill } from '../../sandbox'
import { isAt } from '../support/address'
import { openApp, restartApp, settle, shopper } from '../support/app'
import { owned } from '../support/balances'
import { logInAgain } from '../support/logInAgain'
import { nextCall } from '../support/presets'
import { wallet } from './support'

async function openRecharge(amount = '12.30') {
  const app = await openApp(`${wallet}/balance`, { as: shopper })
  await app.tap('充值')
  await app.see('确定充值')
  await user.type(screen.getByLabelText(/充值金额/), amount)
  await app.tap('确定充值')
  return app
}

test.each([
  ['微信付款', 'wechat', 'wxpay'],
  ['支付宝付款', 'alipay', 'alipay'],
])('a recharge by %s shows in the balance and its log', async (method, payment_type, provider) => {
  const { tap, see, sentTo, asked } = await openRecharge()
  await tap(method)
  await user.tripleClick(await see('去支付'))
  await see('充值成功,本次充值金额为：¥12.30元')
  await tap('确定')
  await see('532.30')
  await see('+12.30')
  expect(sentTo('user_money/recharge')).toEqual([{ payment_type, method: 'app', amount: '12.30' }])
  expect(asked.filter(({ kind }) => kind === 'pay')).toMatchObject([{ fields: { provider } }])
})

test('a recharge that the host hears of later than the app appears by itself', async () => {
  const { tap, see, answers } = await openRecharge()
  let order = ''
  answers.pay = (asked: { order: string }) => ((order = asked.order), 'paid')
  await tap('去支付')
  await tap('确定')
  await see('520.00')
  payBill(order)
  await see('532.30')
  await see('+12.30')
})

test('another recharge right after a paid one is not questioned', async () => {
  const { tap, see, answers } = await openRecharge()
  answers.pay = () => 'paid' // the host hears of it later
  await tap('去支付')
  await tap('确定')
  await tap('充值')
  await see('充值金额')
  await user.type(screen.getByLabelText(/^充值金额/), '12.30')
  await tap('确定充值')
  await see('选择支付方式')
})

test('a second recharge for the same shortage is questioned, since the host may not know of the first yet', async () => {
  const { tap, see, answers } = await openApp(`${wallet}/invest?num=20.00`, { as: shopper })
  answers.pay = () => 'paid'
  for (const text of ['确定充值', '去支付']) await tap(text)
  await see(/^充值成功/)
  await tap('确定')
  await (await import('@/kit/pages')).openPage('pages/template/wallet/invest', { num: '20.00' })
  await tap('确定充值')
  await see('上次支付可能已经成功，仍要再次支付吗？')
})

test('a recharge that waited for a login as the phone ended the app is not taken for a paid one', async () => {
  const { tap, see } = await openRecharge()
  nextCall('user_money/recharge', { code: 401 })
  await tap('去支付')
  await see('一键注册/登录')
  const restarted = await restartApp(`${wallet}/invest?num=20.00`)
  await logInAgain(1)
  await restarted.tap('确定充值')
  await restarted.see('选择支付方式')
})

test.each(['0.00', '1.234'])('%s is no amount', async amount => {
  const { see } = await openRecharge(amount)
  await see('请填写正确的金额')
})

test.each(['code', 'http502', 'noCode'] as const)(
  'without a recharge order (%s) the payment has failed',
  async does => {
    const { tap, see, gone } = await openRecharge()
    nextCall('user_money/recharge', { does, msg: '通道维护中' })
    await tap('去支付')
    await see('支付失败，请稍后再试')
    await gone('去支付')
  },
)

test('a window that is given up keeps the amount for another try', async () => {
  const { tap, see, answers } = await openRecharge()
  answers.pay = 'cancelled'
  await tap('去支付')
  await see('支付失败')
  await tap('确定')
  expect(screen.getByLabelText<HTMLInputElement>(/充值金额/).value).toBe('12.30')
  expect(owned(1, 'balance')).toBe(52000)
})

test.each([
  ['the phone ended the app', () => {}],
  [
    'the user logged out and in again',
    async () => {
      const { session } = await import('@/config/session')
      const user = session.user!
      await session.end({ clearStorage: true })
      session.start(user)
    },
  ],
])('a recharge during which %s is not repeated without a question', async (_, interrupt) => {
  const { tap, see, answers, asked } = await openRecharge()
  answers.pay = ({ order }: { order: string }) => new Promise(() => payBill(order))
  await tap('去支付')
  await vi.waitFor(() => expect(asked.at(-1)!.kind).toBe('pay'))

  await interrupt()
  const restarted = await restartApp(`${wallet}/invest?num=20.00`)
  await restarted.tap('确定充值')
  await see('上次支付可能已经成功，仍要再次支付吗？')
})

test('a window that never answers is neither a success nor a failure, and the log opens', async () => {
  const { tap, see, answers, asked } = await openRecharge()
  answers.pay = ({ order }: { order: string }) => new Promise(() => payBill(order))
  await tap('去支付')
  await vi.waitFor(() => expect(asked.at(-1)!.kind).toBe('pay'))
  for (const state of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(state)
    document.dispatchEvent(new Event('visibilitychange'))
  }
  await see('没有收到支付结果，可能已经成功，请以余额为准')
  await isAt('#/pages/template/wallet/balance')
})

test.each(['paid', 'arrow', 'key'])('a recharge for an order leads on to that order (%s)', async way => {
  const { tap, see, press, back } = await openApp(`${wallet}/wallet`, { as: shopper })
  await see('总收入')
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/template/wallet/invest', { num: '39.90', oid: 1000 })
  await see('确定充值')
  if (way === 'paid') for (const button of ['确定充值', '去支付', '确定']) await tap(button)
  else if (way === 'arrow') await press('返回')
  else back()
  await see('等待买家付款')
  await settle()
  await isAt('#/pages/order/pay_details?order_id=1000&table=order_info')
  back()
  await see('总收入')
  await isAt(`${wallet}/wallet`)
})
