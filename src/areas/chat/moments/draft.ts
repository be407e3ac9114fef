import { useIntervalFn } from '@vueuse/core'
import { reactive, shallowRef } from 'vue'
import { chooseImg } from '@/common/pictures/source'
import { keptText } from '@/common/data/keptText'
import { useOpening } from '@/common/data/submit'
import { chooseLocation, type Point } from '@/common/location/point'
import { downloadFile } from '@/common/media/download'
import { videoCover, type VideoCover } from '@/common/media/videoCover'
import { usePictures } from '@/common/pictures/field'
import type { ShareCard } from '@/common/share'
import { chooseVideo, type LocalFile } from '@/kit/device'
import { isText, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'

export type Draft = ReturnType<typeof useDraft>

/** The stored share card. It is empty until its share code has come, which may be after this page has opened. */
function useShareData() {
  const read = () => storage.get('shareData', recordWith({ source: isText })) as ShareCard | undefined
  const shareData = shallowRef(read())
  const { pause } = useIntervalFn(() => (shareData.value = read()) && pause(), 200, { immediate: !shareData.value })
  return shareData
}

/** What the user has put together for a moment, starting from what the opener handed over. */
export function useDraft(query: { type?: string; posterUrl?: string; video?: string }) {
  const type = query.posterUrl ? 'image' : query.type
  // Phones end the app while its user takes a photo. Words about something shared belong to that alone.
  const isShared = type === 'share' || !!query.posterUrl || !!query.video
  const subject = isShared ? undefined : 'new moment'
  const content = keptText(subject)
  const imageList = usePictures({ max: 9, to: 'hostBatch', when: 'submit', failure: '图片上传失败' })
  const shareData = type === 'share' ? useShareData() : undefined

  const video = shallowRef<{ file: LocalFile; cover: Promise<VideoCover | undefined> }>()
  function setVideo(file: LocalFile | undefined) {
    if (file) video.value = { file, cover: videoCover(file.path) }
  }
  const { submit: uploadVideo } = useOpening(async () => {
    const source = await chooseImg()
    setVideo(source && (await chooseVideo({ source })))
  })

  const place = shallowRef<Point>()
  const { submit: choosePlace } = useOpening(async () => {
    place.value = (await chooseLocation(place.value)) ?? place.value
  })

  if (query.posterUrl) void downloadFile(query.posterUrl).then(file => file && imageList.addFiles([file]))
  else if (query.video) void downloadFile(query.video).then(setVideo)

  return reactive({
    type,
    subject,
    content,
    imageList,
    shareData,
    video,
    uploadVideo,
    place,
    chooseLocation: choosePlace,
  })
}
