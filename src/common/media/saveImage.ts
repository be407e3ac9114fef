import { saveToAlbum } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { requestPermissions } from '../device/permissions'
import { downloadFile, releaseFile } from './download'

const failure = '下载异常，请重新下载'

/** Saves a picture to the album and toasts the result. */
export async function saveImg(address: string) {
  const file = await downloadFile(address).finally(loading('下载中'))
  if (!file) return toast(failure)
  try {
    // Without the mask, which would cover the dialog that offers the system settings.
    if ((await requestPermissions('android.permission.WRITE_EXTERNAL_STORAGE')) !== 'granted') return
    const isSaved = await saveToAlbum(file.path)
      .then(
        () => true,
        () => false,
      )
      .finally(loading('下载中'))
    if (isSaved) toast('已保存到相册', { icon: 'success' })
    else toast(failure)
  } finally {
    releaseFile(file.path)
  }
}
