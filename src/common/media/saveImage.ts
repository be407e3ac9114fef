import { loading, toast } from '@/kit/dialogs'
import { savePicture } from './album'
import { downloadFile, releaseFile } from './download'

const failure = '下载异常，请重新下载'
const showMask = () => loading('下载中')

/** Downloads a picture, saves it to the album and toasts the result. */
export async function saveImg(address: string) {
  const file = await downloadFile(address).finally(showMask())
  if (!file) return toast(failure)
  try {
    if (await savePicture(file.path, failure, showMask)) toast('已保存到相册', { icon: 'success' })
  } finally {
    releaseFile(file.path)
  }
}
