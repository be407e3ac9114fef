/*
 * Opens what stands behind a tapped message: a video, a merged record, a place or a file. The
 * table in kinds.ts calls these functions from its `open` entries.
 */
import { isWebAddress } from '@/common/navigation/link'
import { viewDocument } from '@/common/media/document'
import { leadTo } from '@/common/location/position'
import { previewImages, type Place } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'
import { isImage, isVideo } from './fileTypes'

export async function playVideo(url: string) {
  await openPage('pages/chat/video/video', { url })
}

export async function toMergeDetail(id: string | number) {
  await openPage('pages/chat/merge/merge', { id })
}

export async function openLocation(place: Place) {
  const { name, address, latitude, longitude } = place
  await leadTo({ name, address, latitude: Number(latitude), longitude: Number(longitude) })
}

/** Pictures open in the preview, videos in the player, everything else in the document viewer. */
export async function openFile(url: string, name?: string) {
  // Anything but a web address is dropped here without a toast.
  if (!isWebAddress(url)) return
  // The query and the hash are cut off first, since they may contain dots: `a.b.MP4?v=1.2` gives
  // `MP4`, which `isVideo` accepts in either case.
  const ending = url.split(/[?#]/)[0]!.split('.').at(-1)!
  if (isImage(ending)) await previewImages([url])
  else if (isVideo(ending)) await playVideo(url)
  else if ((await viewDocument(url, name)) === 'unsupported') toast('暂不支持打开该类型文件')
}
