import type { LocalFile } from '@/kit/device'
import { makeThumbnail, thumbnailSide } from './thumbnail'

export interface VideoCover {
  file: LocalFile
  /** Of the video itself. */
  width: number
  height: number
}

/**
 * The frame at `seconds`, at most `side` px on its longer side; by default the first, as a thumbnail. Undefined for a
 * video that this phone can't decode.
 */
export async function videoCover(
  path: string,
  { seconds = 0, side = thumbnailSide } = {},
): Promise<VideoCover | undefined> {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true, preload: 'auto' })
  video.crossOrigin = 'anonymous'
  try {
    const hasFrame = await new Promise<boolean>(done => {
      // iOS decodes no frame before a seek.
      video.onloadedmetadata = () => (video.currentTime = Math.max(seconds, 0.001))
      video.onseeked = () => done(true)
      video.onerror = () => done(false)
      setTimeout(() => done(false), 5000)
      video.src = path
    })
    const size = { width: video.videoWidth, height: video.videoHeight }
    const file = hasFrame && size.width ? await makeThumbnail(video, size, side) : undefined
    return file && { file, ...size }
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}
