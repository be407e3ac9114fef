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

/** `saveWithPermission`, except that a failure counts as not saved. It is toasted only if the caller gives a text for it. */
export async function savePicture(path: string, failure?: string) {
  try {
    return await saveWithPermission(path)
  } catch (error) {
    if (error instanceof Unanswered && error.why === 'pageClosed') throw error // during the question
    if (failure) toast(failure)
    return false
  }
}
