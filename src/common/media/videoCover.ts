import type { LocalFile } from '@/kit/device'
import { makeThumbnail } from './thumbnail'

export interface VideoCover {
  /** The first frame, at most 480 px on its longer side. */
  file: LocalFile
  /** Of the video itself. */
  width: number
  height: number
}

/** Undefined for a video that this phone can't decode. */
export async function videoCover(path: string): Promise<VideoCover | undefined> {
  const video = Object.assign(document.createElement('video'), { muted: true, playsInline: true, preload: 'auto' })
  video.crossOrigin = 'anonymous'
  try {
    const hasFrame = await new Promise<boolean>(done => {
      // iOS decodes no frame before a seek.
      video.onloadedmetadata = () => (video.currentTime = 0.001)
      video.onseeked = () => done(true)
      video.onerror = () => done(false)
      setTimeout(() => done(false), 5000)
      video.src = path
    })
    const size = { width: video.videoWidth, height: video.videoHeight }
    const file = hasFrame && size.width ? await makeThumbnail(video, size) : undefined
    return file && { file, ...size }
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}
