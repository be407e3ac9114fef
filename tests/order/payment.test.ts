/*
 * Drives payments through the rendered app, from a tap on a page's pay button to the outcome the
 * page receives. openShop puts a small page in place of the default one; its button calls
 * usePayment, and PaymentLayer shows the sheet and keypad for it. Two things steer a test: `send`,
 * the mocked request, and `answers.pay`, the provider's reply, both set before the tap that needs
 * them. Outcomes collect in `ends`, and `ended` removes the one it checks, so a single test can go
 * through several payments.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import type { Bill, Outcome, PaymentKind } from '@/common/money/payment'
import { codes, people } from '../../sandbox'
import { isAt } from '../support/address'
import { openApp, settle, shopper } from '../support/app'
import { typePassword } from '../support/steps'

const page = '@/pages/default-page/default.vue'
// Runs after a failed test too, so neither the replaced page nor the faked clock of the foreground
// test reaches the next one.
afterEach(() => {
  vi.doUnmock(page)
  vi.useRealTimers()
})

/**
 * The balance covers 59.90 and the promotion money does not, so a sheet of the `types` variant
 * opens with the balance chosen, although wechat comes first in the list.
 */
const affordableBill: Bill = {
  money: '59.90',
  balance: '520.00',
  promotion: '20.00',
  payTypes: ['wechat', 'balance', 'promotion'],
}

/** A page with a pay button. `send` mocks its request. */
async function openShop(bill = affordableBill, kind: Partial<PaymentKind<'wechat'>> = {}, as = shopper) {
  const send = vi.fn<PaymentKind<'wechat'>['send']>(async () => ({ code: 200, msg: '', data: 'order=1' }))
  const ends: Outcome[] = []
  // doMock is not hoisted and affects only later imports, so it has to run before openApp loads
  // the page.
  vi.doMock(page, async () => {
    const { usePayment } = await import('@/common/money/payment')
    const { default: PaymentLayer } = await import('@/components/pay/PaymentLayer.vue')
    const setup = () => {
      // `kind` is spread last and can therefore replace the variant or `send`.
      const payment = usePayment({ variant: 'types', send, ...kind })
      const pay = async () => void ends.push(await payment.pay({ ...bill, subject: 'sample', once: true }))
      const ownPopup = h('div', { class: 'van-popup' })
      return () => [h('button', { onClick: pay }, '付款'), ownPopup, h(PaymentLayer, { payment })]
    }
    return { default: defineComponent({ setup }) }
  })
  const app = await openApp('#/pages/default-page/default', { as })
  app.answers.pay = 'paid'
  return {
    ...app,
    send,
    ends,
    /** Waits for the payment's outcome, which must be reported once. */
    ended: async (end: Outcome['end']) => {
      await vi.waitFor(() => expect(ends.length).toBe(1))
      // Popping empties the list, so the next call waits for a new outcome instead of counting
      // this one again.
      expect(ends.pop()!.end).toBe(end)
    },
    dots: () => screen.queryAllByText('●').length,
  }
}

/** A button of the top page, by its text or its name. */
const press = (name: string) =>
  user.click(screen.getAllByRole('button', { name }).find(button => !button.closest('.under'))!)

test('repeated taps send one request', async () => {
  const { see, send, ended } = await openShop()
  await user.tripleClick(await see('付款'))
  await user.tripleClick(await see('去支付'))
  // Five digits first, because the sixth sends the request by itself: the triple tap on it is what
  // could send three.
  await typePassword('11111')
  await user.tripleClick(await see('1'))
  await ended('paid')
  expect(send.mock.calls).toEqual([['balance', '111111', '59.90']])
})

test('with `keepsSheet`, a refused provider leaves the sheet open for another choice', async () => {
  const bill = { ...affordableBill, payTypes: ['wechat', 'alipay'] }
  const { see, tap, send, ended } = await openShop(bill, { keepsSheet: true })
  send.mockResolvedValueOnce({ code: 0, msg: '微信支付维护中' })
  await tap('付款')
  await tap('去支付')
  await see('微信支付维护中')
  await tap('支付宝付款')
  await tap('去支付')
  await ended('paid')
  expect(send.mock.calls.map(([type]) => type)).toEqual(['wechat', 'alipay'])
})

test('a refused password keeps the keypad and its digits, and retyping the sixth digit sends again', async () => {
  const { see, tap, send, ended, dots } = await openShop()
  send.mockResolvedValueOnce({ code: 0, msg: '支付密码错误' })
  await tap('付款')
  await tap('去支付')
  await typePassword('111112')
  await see('支付密码错误')
  expect(dots()).toBe(6)
  // 111112 loses its last digit and becomes 111111 with the next tap, which sends without any
  // further button.
  await press('删除')
  await tap('1')
  await ended('paid')
  expect(send.mock.calls).toEqual([
    ['balance', '111112', '59.90'],
    ['balance', '111111', '59.90'],
  ])
})

// The third column becomes `answers.pay`. A provider that rejects, as when its app is not
// installed, ends as `failed` just like a cancelled one.
test.each([
  ['paid', '微信付款', () => 'paid', 'wxpay'],
  ['failed', '支付宝付款', () => 'cancelled', 'alipay'],
  ['failed', '微信付款', () => Promise.reject(new Error('not installed')), 'wxpay'],
])('%s at the provider (%s), which never gets a previously typed password', async (end, choice, pay, provider) => {
  const payTypes = ['balance', 'wechat', 'alipay']
  const { tap, see, send, ended, asked, answers, dots } = await openShop({ ...affordableBill, payTypes })
  send.mockResolvedValueOnce({ code: 0, msg: '支付密码错误' })
  await tap('付款')
  await tap('去支付')
  await typePassword('111112')
  await see('支付密码错误')
  // Closing abandons the balance payment after its password was typed, which sets up the check
  // that the next request carries `undefined` in that place.
  await press('关闭')
  await ended('closed')

  answers.pay = pay
  await tap('付款')
  await tap(choice)
  await tap('去支付')
  await ended(end as Outcome['end'])
  expect(send.mock.lastCall).toEqual([provider === 'wxpay' ? 'wechat' : provider, undefined, '59.90'])
  expect(asked.filter(({ kind }) => kind === 'pay')).toEqual([{ kind: 'pay', fields: { provider, order: 'order=1' } }])
  // A third payment, by balance, opens the keypad again, and no dots may be left from 111112.
  await tap('付款')
  if (end === 'paid') await tap('再次支付') // the host may not have heard of the first payment yet
  await tap('去支付')
  await see('请输入支付密码')
  expect(dots()).toBe(0)
})

test('a request without a reply is lost, not failed; one that was never sent can be retried', async () => {
  const { tap, send, ended } = await openShop()
  const { Unanswered } = await import('@/config/request')
  // Taken in order: `offline` means the request never left, so the keypad stays and retyping a
  // digit sends again; `failed` leaves open whether the host got it, so the payment ends as
  // `lost`.
  send.mockRejectedValueOnce(new Unanswered('offline')).mockRejectedValueOnce(new Unanswered('failed'))
  await tap('付款')
  await tap('去支付')
  await typePassword()
  await vi.waitFor(() => expect(send).toBeCalledTimes(1))
  await press('删除')
  await tap('1')
  await ended('lost')
})

test.each([undefined, null, '', '面议'])('an amount that reads %j is never paid as 0', async money => {
  const { tap, gone, send } = await openShop({ ...affordableBill, money: money as string })
  await tap('付款')
  // Gives a keypad time to appear; without the pause `gone` could pass before anything had opened.
  await settle()
  await gone('请输入支付密码')
  expect(send).not.toBeCalled()
})

test('a provider that gives no result counts as lost shortly after the app returns to the foreground', async () => {
  const { tap, send, ended, ends, answers } = await openShop()
  answers.pay = () => new Promise(() => {})
  await tap('付款')
  await tap('微信付款')
  await tap('去支付')
  await vi.waitFor(() => expect(send).toBeCalled())
  vi.useFakeTimers({ shouldAdvanceTime: true })
  // A minute in the background does not count, nor do the first 2.5 seconds after the return
  // enough to end the payment. One more second, 3.5 in all, brings `lost`, so the limit lies
  // between the two.
  for (const visible of ['hidden', 'visible'] as const) {
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visible)
    document.dispatchEvent(new Event('visibilitychange'))
    await vi.advanceTimersByTimeAsync(visible === 'hidden' ? 60_000 : 2500)
    expect(ends).toEqual([])
  }
  await vi.advanceTimersByTimeAsync(1000)
  await ended('lost')
})

test('a user without a pay password is led to set one, then continues from the open sheet', async () => {
  const { tap, see, back, gone, ended } = await openShop(affordableBill, {}, '13800000006')
  await tap('付款')
  await tap('去支付')
  await see('你还没有设置支付密码,是否去设置？')
  await tap('确定')
  await see('身份验证')
  // Writes the new password straight into the sandbox instead of filling in the form, then goes
  // back to the sheet that stayed open.
  people.get(6)!.payPassword = '222222'
  back()
  await gone('身份验证')
  expect((await see('去支付')).closest('button')!.getAttribute('aria-busy')).toBe('false')
  await tap('去支付')
  await typePassword('222222')
  await ended('paid')
})

test('a low balance leads to the top-up with the missing amount', async () => {
  const { tap, see, ended, send } = await openShop({ ...affordableBill, balance: '20.00' })
  await tap('付款')
  // Promotion money of 20.00 is short as well, but only brings a message; the balance offers the
  // top-up, with 59.90 - 20.00 = 39.90 in the address.
  await tap('能量收益')
  await see('能量收益余额不足')
  await tap('能量余额')
  await see('当前能量余额不足，是否前往充值？')
  await tap('去充值')
  await ended('later')
  await isAt('template/wallet/invest?num=39.90')
  expect(send).not.toBeCalled()
})

const wechat = ['wechat', 'alipay']
// Brackets mark the checked row. Rows do not follow the order of `payTypes`: wechat stands before
// alipay even when listed after it. With `types`, money that covers the bill is checked before a
// provider: at 9 and 60 against 59.90 the promotion wins. With 59.89 and 20.00 neither is enough
// and no provider is allowed, so nothing is checked.
test.each<[PaymentKind<'wechat'>['variant'], Partial<Bill>, string]>([
  ['online', {}, '[微信付款] 支付宝付款'],
  ['balance', {}, '能量余额 [微信付款] 支付宝付款'],
  ['types', { payTypes: ['wechat', 'balance'] }, '[能量余额] 微信付款'],
  [
    'types',
    { payTypes: ['wechat', 'balance', 'promotion'], balance: '9', promotion: '60' },
    '[能量收益] 能量余额 微信付款',
  ],
  ['types', { payTypes: ['alipay', 'wechat', 'balance'], balance: '' }, '能量余额 [微信付款] 支付宝付款'],
  ['types', { payTypes: ['balance', 'promotion'], balance: '59.89' }, '能量收益 能量余额'],
  ['typesFirst', { payTypes: wechat, preset: 'alipay' }, '微信付款 [支付宝付款]'],
  ['typesFirst', { payTypes: wechat, preset: 'wechat' }, '[微信付款] 支付宝付款'],
])('the sheet "%s" with %j offers %s', async (variant, bill, offer) => {
  const { tap, see, send } = await openShop({ ...affordableBill, ...bill }, { variant })
  await tap('付款')
  await see('选择支付方式')
  const rows = screen.queryAllByRole('radio').map(row => {
    const text = row.querySelector('span')!.textContent
    return row.getAttribute('aria-checked') === 'true' ? `[${text}]` : text
  })
  expect(rows.join(' ')).toBe(offer)
  // Only the offer without a checked row goes on: paying then leads to the top-up and sends
  // nothing.
  if (offer.includes('[')) return
  await tap('去支付')
  await see('当前能量余额不足，是否前往充值？')
  expect(send).not.toBeCalled()
})

test('the user is told when the host allows no payment method', async () => {
  const { tap, see, ended } = await openShop({ ...affordableBill, payTypes: [] })
  await tap('付款')
  await see('暂无法支付')
  await tap('确定')
  await ended('impossible')
})

test.each([
  ['asks for the pay password', true, ['zero', '111111', '0.00']],
  ['is sent at once', false, ['zero', undefined, '0.00']],
])('an amount of 0 shows no sheet and %s', async (_, zeroAsksPassword, sent) => {
  const { tap, see, send, ended } = await openShop({ ...affordableBill, money: '0.00' }, { zeroAsksPassword })
  await tap('付款')
  if (zeroAsksPassword) {
    await see('零元支付')
    await typePassword()
  }
  await ended('paid')
  expect(send.mock.calls).toEqual([sent])
})

test('the back key closes the keypad before a page’s popup, but not during a payment', async () => {
  const { tap, see, back, send, ended, ends } = await openShop()
  let refuse = () => {}
  // Holds the reply back until `refuse` is called, so the back key can be pressed while the
  // request is running.
  send.mockReturnValueOnce(new Promise(done => (refuse = () => done({ code: 0, msg: '支付密码错误' }))))
  await tap('付款')
  await tap('去支付')
  await typePassword()
  await vi.waitFor(() => expect(send).toBeCalled())
  back()
  await settle()
  expect(ends).toEqual([])
  refuse()
  await see('支付密码错误')
  back()
  await ended('closed')
  await see('付款')
})

test('a user who forgot the pay password sets a new one and returns to an empty keypad', async () => {
  const { tap, see, gone, dots, ended, send } = await openShop()
  send.mockResolvedValueOnce({ code: 0, msg: '支付密码错误' })
  await tap('付款')
  await tap('去支付')
  await typePassword('111112')
  await see('支付密码错误')
  await tap('忘记密码')
  await see('请输入138****0001收到的短信验证码')
  await see('验证码已发送到138****0001，请注意查收')
  // Types into the code field, where `<` stands for the delete key, so `<0` turns 246811 into
  // 246810.
  const enter = async (digits: string) => {
    await user.click(screen.getByLabelText(/码，已输入/))
    for (const digit of digits) await press(digit === '<' ? '删除' : digit)
  }
  // The newest code is read only after the page says one was sent. The wrong guess must differ
  // from it, hence 2000 when the code happens to be 1000.
  const { code } = codes.all.at(-1)!
  await enter(code === '1000' ? '2000' : '1000')
  await see('验证码不正确')
  await enter(`<<<<${code}`)
  await see('设置6位数支付密码')
  await enter('246810')
  await see('请再次输入')
  await enter('246811')
  await see('密码不一致')
  await enter('<0')
  await see('密码设置成功')
  expect(people.get(1)!.payPassword).toBe('246810')
  await vi.waitFor(() => expect(dots()).toBe(0))
  await gone('支付密码错误')
  await typePassword('246810')
  await ended('paid')
  expect(send).toHaveBeenLastCalledWith('balance', '246810', '59.90')
})
