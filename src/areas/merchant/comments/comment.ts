import { ref, watch } from 'vue'
import { questionBeforeReplacing } from '@/common/data/edits'
import { useRecord } from '@/common/data/record'
import { useSubmit } from '@/common/data/submit'
import { request } from '@/config/request'
import { modal, toast } from '@/kit/dialogs'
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

  const replyText = ref('')
  watch(
    () => record.data,
    comment => (replyText.value = comment?.reply ?? ''),
  )
  const hasReplied = ref(false)
  const { submit: reply, busy: isReplying } = useSubmit(
    async () => {
      // A colleague may have answered meanwhile.
      const current = await withShop(({ kind }) => kind.comments.read(id))
      const question = questionBeforeReplacing(record.data!.reply, replyText.value, current.data?.reply ?? '')
      if (current.code === 200 && question && !(await modal(question))) return
      const fields = { id, reply: replyText.value }
      const { code, msg } = await request(`${controller()}/businessReply`, fields, { isBusiness: 1 })
      hasReplied.value = code === 200
      toast(outcomeText(hasReplied.value, msg), { ms: 1500 })
    },
    { input: () => record.data && !hasReplied.value && [replyText.value] },
  )

  const isAskingToReport = ref(false)
  const isReported = ref(false)
  const { submit: report } = useSubmit(async () => {
    // The dialog can still be tapped while it fades.
    if (!isAskingToReport.value) return
    const { code, msg } = await request(`${controller()}/businessReport`, { id }, { isBusiness: 1 })
    const isAccepted = code === 0 || code === 200
    toast(outcomeText(isAccepted, msg), { ms: 1500 })
    if (!isAccepted) return
    isAskingToReport.value = false
    isReported.value = true
  })
  return { record, replyText, reply, isReplying, hasReplied, report, isAskingToReport, isReported }
}
