import type { LocalFile } from '@/kit/device'
import { makeThumbnail, thumbnailSide } from './thumbnail'

export interface VideoCover {
  file: LocalFile
  /** Of the video itself. */
  width: number
  height: number
}

/** Resolves once the frame at the video's time has been presented: drawn before that, it may be white. */
const framePresented = (video: HTMLVideoElement) =>
  new Promise<void>(done => {
    if (!('requestVideoFrameCallback' in video)) return done()
    const next = () =>
      video.requestVideoFrameCallback((_, { mediaTime }) =>
        Math.abs(mediaTime - video.currentTime) < 0.1 ? done() : next(),
      )
    next()
  })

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
    let isPresented: Promise<void> | undefined
    const hasFrame = await new Promise<boolean>(done => {
      video.onloadedmetadata = () => {
        video.currentTime = Math.max(seconds, 0.001) // iOS decodes no frame before a seek
        isPresented = framePresented(video)
      }
      video.onseeked = () => done(true)
      video.onerror = () => done(false)
      setTimeout(() => done(false), 5000)
      video.src = path
    })
    // An app in the background presents nothing.
    await Promise.race([isPresented, new Promise(done => setTimeout(done, 500))])
    const size = { width: video.videoWidth, height: video.videoHeight }
    const file = hasFrame && size.width ? await makeThumbnail(video, size, side) : undefined
    return file && { file, ...size }
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}
