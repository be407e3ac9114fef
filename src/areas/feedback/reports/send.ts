import type { Ref } from 'vue'
import { useSubmit } from '@/common/data/submit'
import { comesOnTop } from '@/common/navigation/onTop'
import type { Pictures } from '@/common/pictures/field'
import { loading, modal, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import type { Draft, Kind } from './kinds'

/** Sends the form once its pictures are up, thanks the user and leaves. */
export function useSendReport(kind: Kind, content: Ref<string>, pictures: Pictures, input: () => unknown) {
  const page = usePage()

  async function store(fields: Omit<Draft, 'imgList'>) {
    const imgList = await pictures.finish()
    return imgList && !page.isClosed ? kind.store({ ...fields, imgList }) : undefined
  }

  return useSubmit(
    async (fields: Omit<Draft, 'imgList'>) => {
      if (!fields.content) return toast(kind.emptyText)
      const reply = await store(fields).finally(loading('加载中'))
      if (!reply) return
      if (reply.code !== 200) return toast(reply.msg)
      content.value = ''

      if (!(await comesOnTop(page))) return
      await modal({ title: '提示', content: kind.thanks, cancel: false })
      await page.close(kind.pagesBack)
    },
    // The host lists only the reports that it has answered, so the app can't look up whether one has arrived.
    { confirmsResend: true, input: () => [input(), pictures.tiles] },
  )
}
