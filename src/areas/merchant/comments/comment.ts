import { ref, watch } from 'vue'
import { keptText } from '@/common/data/keptText'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { toast } from '@/kit/dialogs'
import { recordWith } from '@/kit/shape'
import { currentShop, withShop } from '../current'
import { outcomeText } from '../outcome'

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
    const { code, msg } = await request(`${controller()}/businessReply`, fields, { isBusiness: 1 })
    toast(outcomeText(code === 200, msg), { ms: 1500 })
    if (code !== 200) return
    replyText.value = ''
    hasReplied.value = true
    replyText.value = fields.reply // still shown, no longer kept
  })

  const isAskingToReport = ref(false)
  const isReported = ref(false)
  const { submit: report } = useSubmit(async () => {
    const { code, msg } = await request(`${controller()}/businessReport`, { id }, { isBusiness: 1 })
    const isAccepted = code === 0 || code === 200
    toast(outcomeText(isAccepted, msg), { ms: 1500 })
    if (!isAccepted) return
    isAskingToReport.value = false
    isReported.value = true
  })
  return { record, replyText, reply, isReplying, hasReplied, report, isAskingToReport, isReported }
}
