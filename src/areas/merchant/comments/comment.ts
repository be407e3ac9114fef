import { ref, watch } from 'vue'
import { keptText } from '@/common/data/keptText'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { recordWith } from '@/kit/shape'
import { acceptedWithToast } from '../accepted'
import { currentShop, withShop } from '../current'

/** One comment, the shop's reply to it and its report. Both need the comment to have been read. */
export function useBuyerComment(id: string) {
  const record = useRecord(() => withShop(({ kind }) => kind.comments.read(id)), {
    once: true,
    silent: true,
    shape: recordWith(),
  })
  const controller = () => currentShop.value!.kind.comments.controller

  const hasReplied = ref(false)
  const isNew = () => record.data && !record.data.reply && !hasReplied.value
  const replyText = keptText(() =>
    isNew() ? `reply to ${currentShop.value?.kind.comments.controller} ${id}` : undefined,
  )
  watch(
    () => record.data?.reply,
    reply => reply && (replyText.value = reply),
  )
  const { submit: reply, busy: isReplying } = useSubmit(async () => {
    const fields = { id, reply: replyText.value }
    await acceptedWithToast(request(`${controller()}/businessReply`, fields, { isBusiness: 1 }), { ms: 1500 })
    replyText.value = '' // it needn't be kept any more
    hasReplied.value = true
    replyText.value = fields.reply // only shown
  })

  const isAskingToReport = ref(false)
  const isReported = ref(false)
  const { submit: report } = useSubmit(async () => {
    const reporting = request(`${controller()}/businessReport`, { id }, { isBusiness: 1 })
    // Only for this action, 0 is a success too.
    const outcome = reporting.then(answer => (answer.code === 0 ? { ...answer, code: 200 } : answer))
    await acceptedWithToast(outcome, { ms: 1500 })
    isAskingToReport.value = false
    isReported.value = true
  })
  return { record, replyText, reply, isReplying, hasReplied, report, isAskingToReport, isReported }
}
