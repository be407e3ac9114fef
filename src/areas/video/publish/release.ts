import { sendOnce } from '@/common/data/sendOnce'
import { useSubmit } from '@/common/data/submit'
import { comesOnTop } from '@/common/navigation/onTop'
import { noteUploader, uploadToStore } from '@/common/ossutil/uploadFile'
import { request, Unanswered } from '@/config/request'
import type { LocalFile } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { relaunch, usePage } from '@/kit/pages'
import { fetchUserVideos } from '../lists'
import type { NewVideo } from './api'
import type { Clip } from './clip'

export type Details = Omit<NewVideo, 'video_url' | 'video_cover_url'>

const failureText = '发布失败，请重试'

async function findAmongOwnWorks({ video_url }: NewVideo) {
  const { code, data } = await fetchUserVideos(0, 1, '')
  if (code !== 200) throw new Unanswered('failed')
  // The host may serve the file from another domain; its name is unique.
  const fileName = video_url.split('/').at(-1)!
  return data?.data?.find(work => work.video_url.includes(fileName))
}

/** Uploads a clip and publishes it once, then starts over at the video tab. After a failure nothing is lost. */
export function useRelease(input: () => unknown) {
  const page = usePage()

  const uploaded = new WeakMap<LocalFile, string>()
  async function uploadOnce(file: LocalFile, folder: Parameters<typeof uploadToStore>[1]) {
    if (!uploaded.has(file)) uploaded.set(file, await uploadToStore(file, folder))
    return uploaded.get(file)!
  }

  const release = sendOnce<NewVideo>({
    send: video => request('video/release', video),
    find: findAmongOwnWorks,
  })

  const { submit: uploadVideo, busy: isUpload } = useSubmit(
    async (details: Details, clip: Clip | undefined) => {
      const { length } = details.title
      if (!length) return toast('请填写视频说明')
      if (length < 4 || length > 80) return toast('视频标题长度限制为4-80个字符')
      if (!clip) return toast('请先拍摄或选取视频文件')

      const { code, msg } = await request('video/signature')
      if (code !== 200) return toast(msg || failureText)
      const checkUploader = noteUploader()
      const video_cover_url = await uploadOnce(clip.cover, 'uploads/front/image/')
      const video_url = await uploadOnce(clip.video, 'uploads/front/video/')
      if (page.isClosed) return toast('发布已取消')
      checkUploader()

      const reply = await release({ ...details, video_url, video_cover_url })
      if (reply.code !== 200) return toast(reply.msg)
      Object.assign(details, { title: '', permissions: 1 })
      // A notification may have opened another page during the upload.
      if (await comesOnTop(page)) await relaunch('pages/tabBar/video')
      else toast('发布成功')
    },
    { lost: failureText, input },
  )
  return { uploadVideo, isUpload }
}
