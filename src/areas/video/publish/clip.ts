import type { LocalFile } from '@/kit/device'

/** A video that is ready to be published. */
export interface Clip {
  video: LocalFile
  cover: LocalFile
}

export function releaseClip({ video, cover }: Clip) {
  URL.revokeObjectURL(video.path)
  URL.revokeObjectURL(cover.path)
}
