import type { Ref } from 'vue'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { comesOnTop } from '@/common/navigation/onTop'
import type { Pictures } from '@/common/pictures/field'
import { accepted } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Draft, Kind } from './kinds'

/** Sends the form once its pictures are up, thanks the user and leaves. */
export function useSendReport(kind: Kind, content: Ref<string>, pictures: Pictures, input: () => unknown) {
  const page = usePage()

  const store = sendOnce(kind.store)
  /** False if it hasn't been sent, since the user has left. */
  async function uploadAndStore(fields: Omit<Draft, 'imgList'>) {
    const imgList = await pictures.finish()
    if (page.isClosed) return false
    await accepted(store({ ...fields, imgList }))
    return true
  }

  return useSubmit(
    async (fields: Omit<Draft, 'imgList'>) => {
      if (!fields.content) return toast(kind.emptyText)
      if (!(await uploadAndStore(fields).finally(loading()))) return
      content.value = ''

      if (!(await comesOnTop(page))) return
      await modal({ title: '提示', content: kind.thanks, cancel: false })
      await page.close(kind.pagesBack)
    },
    { input: () => [input(), pictures.tiles] },
  )
}
