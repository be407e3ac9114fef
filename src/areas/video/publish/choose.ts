import { requestPermissions, requestTogether } from '@/common/device/permissions'
import { chooseVideo } from '@/kit/device'
import { actionSheet, modal } from '@/kit/dialogs'
import { openDarkOverlay } from '@/kit/overlay'
import { usePage } from '@/kit/pages'
import type { Clip } from './clip'
import VideoEditor from './VideoEditor.vue'

const readStorage = 'android.permission.READ_EXTERNAL_STORAGE'

const dropsRecording = { content: '录制的视频不会保留，要放弃吗？', cancel: '继续编辑', ok: '放弃' }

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
    if (choice === undefined) return undefined
    const isRecording = choice === 0
    const file = await (isRecording ? record() : pickFromAlbum())
    if (!file) return undefined
    const edit = async () => (page.isClosed ? undefined : openDarkOverlay<Clip>(VideoEditor, { file }))
    let clip = await edit()
    // Not every phone keeps a recording in its album.
    while (!clip && isRecording && !page.isClosed && !(await modal(dropsRecording))) clip = await edit()
    if (clip?.video.path !== file.path) URL.revokeObjectURL(file.path)
    return clip
  }
}
