import { keptChoice } from '@/common/data/keptText'
import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { comesOnTop } from '@/common/navigation/onTop'
import { noteUploader, uploadToStore } from '@/common/ossutil/uploadFile'
import { accepted, request, Unanswered } from '@/config/request'
import type { LocalFile } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { relaunch, usePage } from '@/kit/pages'
import type { NewVideo, Visibility } from './api'
import type { Clip } from './clip'

export type Details = Omit<NewVideo, 'video_url' | 'video_cover_url'>

/** Names what is kept of a video until it is published. */
export const newVideo = 'new video'
// When the phone has ended the app behind its camera, a private video must not go out to everybody, nor any video without
// its goods.
export const keptVisibility = () => keptChoice<Visibility>(`${newVideo} visibility`, 1)
export const keptGoods = () => keptChoice<string>(`${newVideo} goods`, '')

const failureText = '发布失败，请重试'

/** Uploads a clip and publishes it once, then starts over at the video tab. After a failure nothing is lost. */
export function useRelease(input: () => unknown) {
  const page = usePage()

  const uploaded = new WeakMap<LocalFile, string>()
  async function uploadOnce(file: LocalFile, folder: Parameters<typeof uploadToStore>[1]) {
    if (!uploaded.has(file)) uploaded.set(file, await uploadToStore(file, folder))
    return uploaded.get(file)!
  }
  /** Undefined if there is nothing to publish, which the user has been told. */
  async function upload({ cover, video }: Clip) {
    try {
      const { code, msg } = await request('video/signature')
      if (code !== 200) return void toast(msg || failureText)
      const checkUploader = noteUploader()
      const video_cover_url = await uploadOnce(cover, 'uploads/front/image/')
      const video_url = await uploadOnce(video, 'uploads/front/video/')
      if (page.isClosed) return void toast('发布已取消')
      checkUploader()
      return { video_cover_url, video_url }
    } catch (error) {
      if (!(error instanceof Unanswered) || error.why !== 'failed') throw error
      return void toast(failureText)
    }
  }

  const release = sendOnce((video: NewVideo) => request('video/release', video), newVideo)

  const { submit: uploadVideo, busy: isUpload } = useSubmit(
    async (details: Details, clip: Clip | undefined) => {
      const { length } = details.title
      if (!length) return toast('请填写视频说明')
      if (length < 4 || length > 80) return toast('视频标题长度限制为4-80个字符')
      if (!clip) return toast('请先拍摄或选取视频文件')

      const files = await upload(clip)
      if (!files) return
      await accepted(release({ ...details, ...files }))
      Object.assign(details, { title: '', permissions: 1 })
      // A notification may have opened another page during the upload.
      if (await comesOnTop(page)) await relaunch('pages/tabBar/video')
      else toast('发布成功')
    },
    // The user's works show whether the video has arrived.
    { input, onLost: () => page.open('pages/video/mineVedio') },
  )
  return { uploadVideo, isUpload }
}
