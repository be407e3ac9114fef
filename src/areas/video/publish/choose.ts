import { requestPermissions, requestTogether } from '@/common/device/permissions'
import { chooseVideo } from '@/kit/device'
import { actionSheet } from '@/kit/dialogs'
import { openDarkOverlay } from '@/kit/overlay'
import { usePage } from '@/kit/pages'
import type { Clip } from './clip'
import VideoEditor from './VideoEditor.vue'

const readStorage = 'android.permission.READ_EXTERNAL_STORAGE'

async function record() {
  if (!(await requestTogether(readStorage, 'android.permission.CAMERA', 'android.permission.RECORD_AUDIO'))) return
  return chooseVideo({ source: 'camera', minSeconds: 5, maxSeconds: 900 })
}

async function pickFromAlbum() {
  return (await requestPermissions(readStorage)) === 'granted' ? chooseVideo({ source: 'album' }) : undefined
}

/** Returns the function that records or picks a video and opens the editor on it. Undefined if the user gives up. */
export function useChooseClip() {
  const page = usePage()

  return async () => {
    const choice = await actionSheet(['录制视频', '相册选择'])
    const file = await [record, pickFromAlbum][choice ?? -1]?.()
    if (!file) return undefined
    const clip = page.isClosed ? undefined : await openDarkOverlay<Clip>(VideoEditor, { file })
    if (clip?.video.path !== file.path) URL.revokeObjectURL(file.path)
    return clip
  }
}
