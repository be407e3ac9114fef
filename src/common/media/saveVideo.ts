import { loading, toast } from '@/kit/dialogs'
import { usePage } from '@/kit/pages'
import { useSubmit } from '../data/submit'
import { saveWithPermission } from './album'
import { downloadFile, releaseFile } from './download'

export interface SaveVideoTexts {
  /** On the loading mask. */
  busy: string
  saved: string
  /** The video was downloaded, but the album didn't take it. */
  notSaved: string
}

/** Returns the function that downloads a video, asks for the permission and saves it to the album, one at a time. */
export function useSaveVideo(texts: SaveVideoTexts, { mask = true } = {}) {
  const page = usePage()

  const { submit } = useSubmit(async (url: string) => {
    const file = await downloadFile(url).finally(loading(texts.busy, mask))
    if (!file) return toast('下载失败')
    try {
      if (page.isClosed) return
      if (await saveWithPermission(file.path, () => loading(texts.busy, mask))) toast(texts.saved)
    } catch {
      if (!page.isClosed) toast(texts.notSaved)
    } finally {
      releaseFile(file.path)
    }
  })
  return submit
}
