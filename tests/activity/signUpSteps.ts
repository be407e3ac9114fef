import { screen } from '@testing-library/dom'
import { isShown, openApp, shopper } from '../support/app'
import { press, see, tap, type } from '../support/screen'

export const open = (address: string, options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/${address}`, { as: shopper, ...options })

export const valueIn = (hint: string) => screen.getAllByPlaceholderText<HTMLInputElement>(hint).find(isShown)!.value

/** Fills in the form of an activity that asks for a name and a mobile number, and sends it. */
export async function submitAttendee(name = '杨一帆', button = '立即报名') {
  await type('请输入真实姓名', name)
  await type('请输入手机号', '13912345678')
  await tap('请勾选')
  await press(button)
}

export async function typePassword(digits = '111111') {
  await see('请输入支付密码')
  for (const digit of digits) await tap(digit)
}
