import type { FieldRule } from 'vant'
import { accountType, isEmail, ismobile } from '@/common/app/comjs'

/** Validation rules by field. The first failing rule's message is shown. */
export const rules = {
  account: [{ validator: (text: string) => !!accountType(text), message: '请输入正确的账号' }],
  mobile: [{ validator: ismobile, message: '请输入正确的手机号' }],
  email: [{ validator: isEmail, message: '请输入正确的邮箱' }],
  code: [
    { required: true, message: '请输入验证码' },
    { pattern: /^.{4,}$/, message: '验证码不正确' },
  ],
  password: [
    { required: true, message: '请输入密码' },
    { pattern: /^.{6,18}$/, message: '密码格式不正确' },
  ],
} satisfies Record<string, FieldRule[]>
