import { isImage, isVideo } from '@/common/app'
import { leadTo } from '@/common/location/position'
import { openDocument, previewImages, type DocumentResult, type Place } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { openPage } from '@/kit/pages'

/** The addresses in a message are a stranger's: only those on the web are opened. */
export const isWebAddress = (address: string) => /^https?:\/\//i.test(address)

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

const opening = new Map<string, Promise<DocumentResult>>()

/** Hands a file to the phone's document viewer, once however often it is tapped while it downloads. Never rejects. */
export async function viewDocument(url: string, name?: string): Promise<DocumentResult> {
  if (!isWebAddress(url)) return 'unavailable'
  const result = opening.get(url) ?? openDocument(url, name).catch(() => 'unsupported' as const)
  opening.set(url, result)
  return result.finally(() => opening.delete(url))
}

/** Pictures open in the preview, videos in the player, everything else in the document viewer. */
export async function openFile(url: string, name?: string) {
  if (!isWebAddress(url)) return
  const ending = url.split(/[?#]/)[0]!.split('.').at(-1)!
  if (isImage(ending)) await previewImages([url])
  else if (isVideo(ending)) await playVideo(url)
  else if ((await viewDocument(url, name)) === 'unsupported') toast('暂不支持打开该类型文件')
}
