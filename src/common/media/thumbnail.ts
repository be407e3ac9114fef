import type { LocalFile } from '@/kit/device'
import { toLocalFile } from '@/kit/localFile'
import { fitWithin, toJpeg, type Size } from '@/kit/scalePicture'

export const thumbnailSide = 480

/** A small copy of a picture or of a video's frame, for lists and bubbles. */
export async function makeThumbnail(
  source: CanvasImageSource,
  size: Size,
  side = thumbnailSide,
): Promise<LocalFile | undefined> {
  const blob = await toJpeg(source, fitWithin(size, side))
  return blob ? toLocalFile(blob, `${Date.now()}.jpg`) : undefined
}
