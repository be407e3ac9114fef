import { saveToAlbum } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { requestPermissions } from '../device/permissions'

/** Saves a picture to the album and toasts the result. */
export async function saveImg(address: string) {
  if ((await requestPermissions('android.permission.WRITE_EXTERNAL_STORAGE')) !== 'granted') return
  const done = loading('下载中')
  try {
    await saveToAlbum(address)
    toast('已保存到相册', { icon: 'success' })
  } catch (error) {
    console.warn(error)
    toast('下载异常，请重新下载')
  } finally {
    done()
  }
}
