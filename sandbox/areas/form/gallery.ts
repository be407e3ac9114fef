/*
 * Keeps the photos and videos of a gallery within their limits. A type picks its list, limit and
 * message from `kinds`, and the lists are then changed in place, so callers hand over the stored
 * object and not a copy.
 */
import { picture } from '../../core/people'
import { refuse } from '../../core/refuse'

/** The photos and videos of a form or a regional activity, as CDN paths or full addresses. */
export interface Gallery {
  images: string[]
  videos: string[]
}

const kinds = {
  image: { list: 'images', limit: 20, full: '照片最多可上传20张' },
  video: { list: 'videos', limit: 5, full: '视频最多可上传5个' },
} as const
const kindOf = (type: string) => (type === 'image' || type === 'video' ? kinds[type] : refuse('类型不正确'))

export const showGallery = ({ images, videos }: Gallery, origin: string): Gallery => ({
  images: images.map(path => picture(path, origin)),
  videos: videos.map(path => picture(path, origin)),
})

export function addToGallery(gallery: Gallery, type: string, addresses: string[]) {
  const { list, limit, full } = kindOf(type)
  if (!addresses.length || !addresses.every(address => /^https?:\/\//.test(address))) refuse('文件地址不正确')
  // A batch is taken whole or not at all: with 18 photos stored, three more would make 21 and all
  // three are refused.
  if (gallery[list].length + addresses.length > limit) refuse(full)
  gallery[list].push(...addresses)
  return null
}

export function removeFromGallery(gallery: Gallery, type: string, address: string, origin: string) {
  const { list } = kindOf(type)
  // The client knows the shown address, not the stored path, so the search runs on the shown list.
  // It has the same order as the stored one, so the index fits both; of duplicates, the first
  // goes.
  const at = showGallery(gallery, origin)[list].indexOf(address)
  if (at < 0) refuse('文件不存在')
  gallery[list].splice(at, 1)
  return null
}
