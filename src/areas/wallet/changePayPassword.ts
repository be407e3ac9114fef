import { useTimeoutFn } from '@vueuse/core'
import { reactive } from 'vue'
import { accountType, getCode } from '@/common/comjs'
import { useSubmit } from '@/common/submit'
import { request } from '@/config/request'
import { session } from '@/config/session'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'
import { goBack } from '@/kit/pages'

declare module '@/kit/events' {
  interface Events {
    /** The user has set his pay password. */
    set_paypwd: undefined
  }
}

const event = 'resetpaypwd'
/** 13800000001 → 138****0001 */
const masked = (account: string) => account.replace(/^(\d{3})\d{4}(?=\d)/, '$1****')

/** A new pay password in three steps: 0 the code that proves who asks, 1 the password, 2 the same again. */
export function useChangePayPassword(hideKeys: () => void) {
  const account = session.user?.mobile || session.user?.email || ''
  const entry = reactive({ type: 0 as 0 | 1 | 2, captcha: '', code: '', password: '' })
  const fields = ['captcha', 'code', 'password'] as const
  const leave = useTimeoutFn(goBack, 2200, { immediate: false })

  const { submit: sendCode, busy: sending } = useSubmit(async () => {
    const { code, msg } = await getCode({ account, event })
    toast(code === 200 ? `验证码已发送到${masked(account)}，请注意查收` : msg || '未知错误')
  })

  const { submit: check } = useSubmit(async () => {
    const done = loading('验证中...')
    try {
      const action = accountType(account) === 'email' ? 'ems/check' : 'Sms/check'
      const sent = { mobile: account, email: account, event, captcha: entry.captcha } as const
      const { code, msg } = await request(action, sent, { isReturn: 1 })
      if (code === 200) entry.type = 1
      else toast(msg)
    } finally {
      done()
    }
  })

  const { submit: save } = useSubmit(async () => {
    if (entry.code !== entry.password) return toast('密码不一致')
    const done = loading('')
    try {
      const { code, msg } = await request('user/resetpaypwd', { password: entry.password, captcha: entry.captcha })
      if (code !== 200) return toast(msg)
      toast('密码设置成功')
      publish('set_paypwd')
      leave.start()
    } finally {
      done()
    }
  })

  function press(key: number | string) {
    const field = fields[entry.type]!
    if (key === '') {
      entry[field] = entry[field].slice(0, -1)
      if (entry.type === 2 && !entry.password) entry.type = 1
      return
    }
    if (entry.type && entry[field].length === 6) return
    entry[field] += key
    const { length } = entry[field]
    if (length !== 6 && (entry.type || length !== 4)) return
    hideKeys()
    if (entry.type === 0) void check()
    else if (entry.type === 1) entry.type = 2
    else void save()
  }

  void sendCode()
  return { entry, account: masked(account), press, sendCode, sending }
}
