import type { LocalFile } from '@/kit/device'

export interface VideoCover {
  /** The first frame, at most 480 px on its longer side. */
  file: LocalFile
  /** Of the video itself. */
  width: number
  height: number
}

/** A JPEG or PNG of at most `longestSide` px. */
export function drawScaled(
  source: CanvasImageSource,
  { width, height }: { width: number; height: number },
  type = 'image/jpeg',
  longestSide = 480,
) {
  const scale = Math.min(1, longestSide / Math.max(width, height))
  const canvas = document.createElement('canvas')
  canvas.width = Math.max(1, Math.round(width * scale))
  canvas.height = Math.max(1, Math.round(height * scale))
  canvas.getContext('2d')?.drawImage(source, 0, 0, canvas.width, canvas.height)
  return new Promise<Blob | null>(done => canvas.toBlob(done, type, 0.8))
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
    const blob = hasFrame && size.width ? await drawScaled(video, size) : null
    if (!blob) return undefined
    const file = { path: URL.createObjectURL(blob), name: `${Date.now()}.jpg`, size: blob.size, type: blob.type }
    return { file, ...size }
  } finally {
    video.removeAttribute('src')
    video.load()
  }
}
