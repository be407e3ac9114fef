/*
 * Holds the form of an application for points and sends it. `useApplication` makes the fields and
 * pictures and, with an `id`, reads the saved application; `useSendApplication` takes that same
 * form, restores a kept draft into it and files it. Submitting checks the fields, finishes the
 * pictures, sends, clears the draft and then leaves the page. Both functions need the same `id`:
 * the first uses it to load, the second to choose between update and store.
 */
import { reactive, watch } from 'vue'
import { keptText } from '@/common/data/keptText'
import { useRecord } from '@/common/data/record'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { useFinish, useLeave } from '@/common/navigation/leave'
import { usePictures } from '@/common/pictures/field'
import { accepted, request, type Api } from '@/config/request'
import { chooseImages } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { recordWith } from '@/kit/shape'

export type ApplicationForm = ReturnType<typeof useApplication>

/** The fields of an application for points. With an `id`, those that are still empty are filled from the host. */
export function useApplication(id: string | undefined) {
  const fields = reactive({ num: '', content: '' })
  const pictures = usePictures({ max: 8, pick: () => chooseImages({ count: 1, compressed: true }) })
  const saved = useRecord(() => request('social_group/applyShow', { id: id ?? '' }), {
    once: true,
    immediate: id !== undefined,
    shape: recordWith(),
  })
  watch(
    () => saved.data!,
    ({ apply_integral, reason, files }) => {
      // `||=` lets a number entered before the reply arrived win over the saved one. The same
      // holds for the reason, so a restored draft survives the loading.
      fields.num ||= String(apply_integral ?? '')
      fields.content ||= reason ?? ''
      if (!pictures.tiles.length) pictures.reset(files ?? [])
    },
  )
  return { fields, pictures, saved }
}

/** Files the form: as a correction with an `id`, else as a new application. */
export function useSendApplication({ fields, pictures, saved }: ApplicationForm, id = '') {
  const page = usePage()
  const { leave, leaveAgain } = useLeave('pages/rereda/integralApplyRecord')
  const finish = useFinish()

  const subject = id ? `application for points ${id}` : 'application for points'
  const typed = keptText(subject)
  // Restored before the watcher below exists and before the saved reason can come, so the draft
  // takes precedence over it.
  fields.content = typed.value
  // A text equal to the saved reason is no draft: it is stored as empty, so merely loading a
  // correction keeps nothing.
  watch(
    () => fields.content,
    text => (typed.value = text === saved.data?.reason ? '' : text),
  )

  const store = sendOnce(
    (application: Api['social_group/applyStore']['send']) =>
      request('social_group/applyStore', application, { movesMoney: true }),
    subject,
  )
  /** True once it is sent. Without a picture it isn't. */
  async function send() {
    // Taken before the wait for the pictures, so typing during the upload doesn't change what is
    // sent.
    const { num, content } = fields
    const stored = await pictures.finish()
    if (page.isClosed) return undefined
    if (!stored.length) return void toast('请上传证明材料')
    // Two pictures become the fields `files[0]` and `files[1]`, in the order of `stored`.
    const files = Object.fromEntries(stored.map(({ url }, index) => [`files[${index}]`, url]))
    const application = { reason: content, id, apply_integral: num, ...files }
    await accepted(id ? request('social_group/applyUpdate', application, { movesMoney: true }) : store(application))
    return true
  }

  const { submit, busy } = useSubmit(
    async () => {
      // Whole numbers from 1 without leading zeros: "20" passes, while "", "0", "05" and "1.5"
      // don't.
      if (!/^[1-9]\d*$/.test(fields.num)) return toast('请输入正确的积分数量')
      if (!fields.content.trim()) return toast('请输入申请积分项目')
      // A closed page or a missing picture gives undefined, which ends here with no success
      // message and with the draft kept.
      if (!(await send().finally(loading()))) return
      toast(id ? '修改成功' : '提交成功')
      typed.value = ''
      return finish(500, () => (id ? page.close() : leave('pages/rereda/integralApplyRecord')))
    },
    {
      once: true,
      // False while a correction's saved application is still being read. If that read fails the
      // form can go on with what was typed.
      input: () => (!id || saved.data || saved.failed) && pictures.tiles,
      onLost: () => page.open('pages/rereda/integralApplyRecord'), // they tell whether it has been filed
    },
  )
  // While `leaveAgain` holds a function, a tap repeats the leaving instead of filing a second
  // time.
  return { submit: () => (leaveAgain.value ?? submit)(), busy }
}
