import { saveToAlbum } from '@/kit/device'
import { requestPermissions } from '../device/permissions'

/** Asks for the permission, then saves a picture or a video to the album. False: the permission was denied. */
export async function saveWithPermission(path: string, showMask?: () => () => void) {
  if ((await requestPermissions('android.permission.WRITE_EXTERNAL_STORAGE')) !== 'granted') return false
  // Only now: the mask would cover the dialog that offers the system settings.
  await saveToAlbum(path).finally(showMask?.())
  return true
}

/** True if it was saved; undefined if the permission was denied. */
export const savePicture = (path: string): Promise<boolean | undefined> =>
  saveWithPermission(path).then(
    isSaved => isSaved || undefined,
    () => false,
  )
