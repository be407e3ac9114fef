import { reactive, ref } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { accepted } from '@/config/request'
import { loading } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { GroupRecord } from './api'
import { readGroupRecord } from './group'

interface Way {
  /** Such a user is not asked for a reason. */
  isExempt: (record: GroupRecord) => boolean
  send: (admission: { record: GroupRecord; message: string }) => Promise<unknown>
}
export type Admission = ReturnType<typeof useAdmission>

/** Gets people into a group. Whether that needs a reason (`ReasonPopup`) is read from the host at the tap. */
export function useAdmission(gid: string, { isExempt, send }: Way) {
  const page = usePage()
  const isAsking = ref(false)
  const reason = ref('')
  let askedFor: GroupRecord | undefined

  const { submit: start } = useSubmit(async () => {
    const record = await accepted(readGroupRecord(gid).finally(loading()))
    if (!record || !page.isOnTop) return
    if (record.apply_status !== 1 || isExempt(record)) return void (await send({ record, message: '' }))
    askedFor = record
    isAsking.value = true
  })

  const { submit: sendReason } = useSubmit(async () => {
    isAsking.value = false
    await send({ record: askedFor!, message: reason.value })
  })

  return reactive({ isAsking, reason, start, sendReason })
}
