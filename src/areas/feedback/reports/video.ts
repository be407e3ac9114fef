import { ref } from 'vue'
import { chooseImg } from '@/common/pictures/source'
import { useOpening } from '@/common/data/submit'
import { accepted, upload } from '@/config/request'
import { chooseVideo } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'

/** A feedback's one video, which is uploaded as soon as it is chosen. */
export function useAttachedVideo() {
  /** Relative to the file CDN; empty: none. */
  const videoPath = ref('')

  const { submit: addVideo, busy: isAddingVideo } = useOpening(async () => {
    const source = await chooseImg()
    const file = source && (await chooseVideo({ source }))
    if (!file) return
    const data = await accepted(upload('ali_yun_img_upload/upload', file).finally(loading('上传中')))
    videoPath.value = Object.values(data ?? {}).at(-1) ?? ''
    if (!videoPath.value) toast('上传失败')
  })
  const delVideo = () => void (videoPath.value = '')

  return { videoPath, isAddingVideo, addVideo, delVideo }
}
