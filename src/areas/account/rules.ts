import { accountType, isEmail, ismobile } from '@/common/account/formats'

const isPassword = (text: string) => /^.{6,18}$/.test(text)

/** The error message for a field, or undefined. A form chains these with `??` to show the first. */
export const problemWith = {
  account: (text: string) => (accountType(text) ? undefined : '请输入正确的账号'),
  mobile: (text: string) => (ismobile(text) ? undefined : '请输入正确的手机号'),
  email: (text: string) => (isEmail(text) ? undefined : '请输入正确的邮箱'),
  code(text: string) {
    if (!text) return '请输入验证码'
    return text.length < 4 ? '验证码不正确' : undefined
  },
  password(text: string) {
    if (!text) return '请输入密码'
    return isPassword(text) ? undefined : '密码格式不正确'
  },
  newPassword(text: string, again: string) {
    if (!text) return '密码不能为空'
    if (!again) return '确认密码不能为空'
    if (!isPassword(text)) return '密码格式不正确'
    return text === again ? undefined : '两次输入不一致'
  },
}
