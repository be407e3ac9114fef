import { reactive, type ShallowRef } from 'vue'
import { useKeptForm } from '@/common/data/keptForm'
import { useOpening, useSubmit } from '@/common/data/submit'
import { uploadPictures } from '@/common/pictures/upload'
import { Unanswered } from '@/config/request'
import type { LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import type { Events } from '@/kit/events'
import { usePage } from '@/kit/pages'
import { useAnswer } from '../answer'

interface EditingArea {
  getHtml: () => string
  insertPicture: (src: string, alt: string) => void
  insertText: (text: string) => void
}

interface Variant {
  pick: () => Promise<LocalFile[]>
  /** Uploads as "file[0]" to the second base, instead of as "file". */
  isForStore?: boolean
  textAfterPicture?: string
  result: (html: string, img_key: string[]) => Events['gd_content']
}

/**
 * A page that edits a goods' description, at first `before`, and hands it to the editor below. `html` is what the area
 * starts with.
 */
export function useDescription(before: string, area: Readonly<ShallowRef<EditingArea | null>>, variant: Variant) {
  const page = usePage()
  const answer = useAnswer()
  /** `img_key`: the keys of all pictures uploaded here, also of those that have been deleted since. */
  const draft = reactive({ html: before, img_key: [] as string[] })
  useKeptForm(draft)
  const { html } = draft
  const keep = () => void (draft.html = area.value!.getHtml())
  /** The picture on its way. */
  let uploading: Promise<unknown> | undefined

  async function insert(file: LocalFile) {
    const sending = variant.isForStore ? uploadPictures([file], { base: 'second' }) : uploadPictures(file)
    const { stored, msg } = await sending.finally(loading('图片上传中', false))
    if (!stored.length) {
      toast(msg || '上传失败')
      throw new Unanswered('refused')
    }
    for (const { key, url } of stored) {
      draft.img_key.push(key)
      area.value?.insertPicture(url, '图片1')
      if (variant.textAfterPicture) area.value?.insertText(variant.textAfterPicture)
    }
  }

  const { submit: addPicture } = useOpening(async () => {
    const [file] = await variant.pick()
    if (file) await (uploading = insert(file).finally(() => (uploading = undefined)))
  })

  const { submit: confirm } = useSubmit(
    async () => {
      await uploading // if it fails, the page stays open
      if (!page.isClosed) await answer('gd_content', variant.result(area.value!.getHtml(), draft.img_key))
    },
    { input: () => [area.value?.getHtml()] },
  )
  return { html, keep, addPicture, confirm }
}
