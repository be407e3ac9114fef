import { openApp, shopper } from '../support/app'
import { press, tap, type } from '../support/screen'

export const open = (address: string, options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/${address}`, { as: shopper, ...options })

/** Fills in the form of an activity that asks for a name and a mobile number, and sends it. */
export async function submitAttendee(name = '杨一帆', button = '立即报名') {
  await type('请输入真实姓名', name)
  await type('请输入手机号', '13912345678')
  await tap('请勾选')
  await press(button)
}
