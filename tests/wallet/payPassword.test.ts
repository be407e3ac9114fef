import { expect, test } from 'vitest'
import { openApp, pause, shopper } from '../support/app'
import { wallet } from './support'

test.each([
  [`${wallet}/changePayPwd`, ['9876', '987654']],
  ['#/pages/template/set/checkIdentity', ['9876']],
])('after a refusal at the fourth digit, %s checks %j', async (address, checked) => {
  const { press, gone, sentTo } = await openApp(address, { as: shopper })
  for (const digits of ['9876', '54']) {
    await press(/^验证码，已输入/)
    for (const digit of digits) await press(digit)
    await gone('验证中...')
    await pause()
  }
  expect(sentTo('Sms/check').map(({ captcha }) => captcha)).toEqual(checked)
})
