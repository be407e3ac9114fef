import { loading, toast } from '@/kit/dialogs'
import { Unanswered } from '@/kit/unanswered'
import { saveWithPermission } from './album'
import { downloadFile, releaseFile } from './download'

const failure = '下载异常，请重新下载'
const showMask = () => loading('下载中')

/** Saves a picture to the album and toasts the result. */
export async function saveImg(address: string) {
  const file = await downloadFile(address).finally(showMask())
  if (!file) return toast(failure)
  try {
    if (await saveWithPermission(file.path, showMask)) toast('已保存到相册', { icon: 'success' })
  } catch (error) {
    if (error instanceof Unanswered) throw error // the page was left during the question
    toast(failure)
  } finally {
    releaseFile(file.path)
  }
}
