import { reactive, toRef, type MaybeRefOrGetter } from 'vue'
import { ismobile } from '@/common/account/formats'
import { useKeptForm } from '@/common/data/keptForm'
import { keptText } from '@/common/data/keptText'
import { useSubmit, type SubmitOptions } from '@/common/data/submit'
import { usePictures } from '@/common/pictures/field'
import { pickPictures } from '@/common/pictures/upload'
import { accepted } from '@/config/request'
import { loading, toast } from '@/kit/dialogs'
import type { SubmissionFields, SubmissionRow } from './api'

export const maxStoryLength = 500
export const maxStoryPictures = 9

export const isRefused = ({ status }: Pick<SubmissionRow, 'status'>) => status === 2

export function faultOf({ content, tel }: Omit<SubmissionFields, 'images'>, pictureCount: number) {
  if (!content) return '请输入故事内容'
  if (content.length > maxStoryLength) return '故事内容不得大于500字'
  if (!pictureCount) return '请上传故事图片'
  if (pictureCount > maxStoryPictures) return '最多上传9张故事图片'
  return tel && !ismobile(tel) ? '请输入正确的手机号' : undefined
}

interface FormOptions extends Pick<SubmitOptions, 'reread' | 'onLost'> {
  /** Names the text, which stays until it is sent, also when the phone ends the app behind its camera. */
  subject: MaybeRefOrGetter<string | undefined>
  send: (fields: SubmissionFields) => Promise<{ code: number; msg: string }>
  /** The form takes no other submission until this has settled, nor after `true`. */
  onSent: () => unknown
}

export type SubmissionFormState = ReturnType<typeof useSubmissionForm>

/** The form in which a story is sent in, or corrected after a refusal. */
export function useSubmissionForm({ subject, send, onSent, ...afterLoss }: FormOptions) {
  const typed = reactive({ content: keptText(subject), tel: '' })
  const restore = useKeptForm(reactive({ tel: toRef(typed, 'tel') }))
  const pictures = usePictures({
    max: maxStoryPictures,
    blocking: true,
    pick: () => pickPictures({ count: 1, compressed: true }),
  })

  function fill({ content, images, tel }: Partial<SubmissionFields> = {}) {
    Object.assign(typed, { content: content ?? '', tel: String(tel ?? '') })
    pictures.reset(images ?? [])
  }

  async function uploadAndSend() {
    const stored = await pictures.finish()
    await accepted(send({ ...typed, images: stored.map(({ url }) => url) }))
  }
  const { submit: storyAdd, busy } = useSubmit(
    async () => {
      const fault = faultOf(typed, pictures.included.length)
      if (fault) return toast(fault)
      await uploadAndSend().finally(loading())
      return onSent()
    },
    { ...afterLoss, once: true, input: () => pictures.tiles },
  )

  return reactive({ typed, pictures, fill, restore, storyAdd, busy })
}
