import { actionSheet } from '@/kit/dialogs'
import { requestPermissions } from '../device/permissions'

export type PictureSource = 'camera' | 'album'

/** Asks for the picture's source, but for no permission. Undefined if cancelled. */
export const askSource = async (labels = ['拍摄', '从相册选择']): Promise<PictureSource | undefined> =>
  (['camera', 'album'] as const)[(await actionSheet(labels)) ?? -1]

/** Asks for the picture's source and its permission. Undefined if cancelled or the permission is denied. */
export async function chooseImg(ask: () => Promise<PictureSource | undefined> = askSource) {
  const source = await ask()
  if (!source) return undefined
  const granted = await requestPermissions(
    `android.permission.${source === 'camera' ? 'CAMERA' : 'READ_EXTERNAL_STORAGE'}`,
  )
  return granted === 'granted' ? source : undefined
}
