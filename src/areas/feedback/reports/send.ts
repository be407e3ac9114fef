/*
 * Runs one submission in a fixed order: an empty text stops it with a toast, then the pictures
 * finish, the report is stored, and only if the page comes on top are the thanks shown and the
 * pages closed.
 */
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { comesOnTop } from '@/common/navigation/onTop'
import type { Pictures } from '@/common/pictures/field'
import { accepted, Unanswered } from '@/config/request'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Draft, Kind } from './kinds'

type Fields = Omit<Draft, 'imgList'>

/** Sends the form once its pictures are up, thanks the user and leaves. `read` gives the fields as they are now. */
export function useSendReport(kind: Kind, pictures: Pictures, read: () => Fields) {
  const page = usePage()

  const store = sendOnce(kind.store)
  async function uploadAndStore(fields: Fields) {
    const imgList = await pictures.finish()
    // The page can close while the pictures are finishing; throwing here keeps the report from
    // being stored after that.
    if (page.isClosed) throw new Unanswered('pageClosed')
    await accepted(store({ ...fields, imgList }))
  }

  return useSubmit(
    async () => {
      // Read once, so the text that is tested is also the text that is sent.
      const fields = read()
      if (!fields.content) return toast(kind.emptyText)
      await uploadAndStore(fields).finally(loading())
      if (!(await comesOnTop(page))) return
      await modal({ title: '提示', content: kind.thanks, cancel: false })
      await page.close(kind.pagesBack)
    },
    { input: () => [read().content, read().videoPath, pictures.tiles] },
  )
}
