import { saveToAlbum } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { Unanswered } from '@/kit/unanswered'
import { requestPermissions } from '../device/permissions'

/** Asks for the permission, then saves a picture or a video to the album. False: the permission was denied. */
export async function saveWithPermission(path: string, showMask?: () => () => void) {
  if ((await requestPermissions('android.permission.WRITE_EXTERNAL_STORAGE')) !== 'granted') return false
  // Only now: the mask would cover the dialog that offers the system settings.
  await saveToAlbum(path).finally(showMask?.())
  return true
}

/** `saveWithPermission` for a picture, except that a failure is toasted. True if it was saved. */
export async function savePicture(path: string, failure = '保存失败', showMask?: () => () => void) {
  try {
    return await saveWithPermission(path, showMask)
  } catch (error) {
    if (error instanceof Unanswered && error.why === 'pageClosed') throw error // during the question
    toast(failure)
    return false
  }
}
