import { computed } from 'vue'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { request, Unanswered } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { onPullDown } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

export function useSignIn() {
  const record = useRecord(() => request('user_sign_in/signInData'), { silent: true, shape: recordWith() })
  onPullDown(record.load)

  const streak = computed(() => record.data?.successive_day || 0)
  /** The n-th reward belongs to day n, whatever its key. */
  const days = computed(() =>
    Object.values(record.data?.sign_in_award ?? []).map((award, index) => ({
      day: index + 1,
      ...award,
      isReached: index < streak.value,
    })),
  )

  const { submit: signIn, busy } = useSubmit(
    async () => {
      const { code, msg, data } = await request('user_sign_in/postUserSignIn', {}, { movesMoney: true })
      if (code !== 200) return toast(msg || '签到失败')
      if (!data) throw new Unanswered('failed')
      record.data = { ...record.data!, successive_day: data.successive_day, is_sign_in: false }
      toast('签到成功')
    },
    { reread: record },
  )
  return { record, streak, days, signIn, busy }
}
