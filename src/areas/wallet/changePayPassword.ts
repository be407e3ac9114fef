import { reactive } from 'vue'
import type { Key } from '@/components/pay/keys'
import { useSubmit } from '@/common/data/submit'
import { useFinish } from '@/common/navigation/leave'
import { accepted, request } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import { publish } from '@/kit/events'

declare module '@/kit/events' {
  interface Events {
    /** The user has set a pay password. */
    set_paypwd: undefined
  }
}

/** Sets a new pay password: a verification code first, then the password twice. */
export function useChangePayPassword(hideKeys: () => void) {
  const entry = reactive({ captcha: '', step: 'first' as 'first' | 'again', first: '', again: '' })
  const finish = useFinish()

  const { submit: save } = useSubmit(
    async () => {
      if (entry.first !== entry.again) return toast('密码不一致')
      const fields = { password: entry.again, captcha: entry.captcha }
      await accepted(request('user/resetpaypwd', fields).finally(loading('')))
      toast('密码设置成功')
      publish('set_paypwd')
      return finish(2200)
    },
    { once: true },
  )

  function press(key: Key) {
    const { step } = entry
    if (key === '') {
      entry[step] = entry[step].slice(0, -1)
      if (!entry.again) entry.step = 'first'
    } else if (entry[step].length < 6) {
      entry[step] += key
      if (entry[step].length < 6) return
      hideKeys()
      if (step === 'first') entry.step = 'again'
      else void save()
    }
  }

  return { entry, press }
}
