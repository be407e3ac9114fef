import { fitWithin, toJpeg } from '../scalePicture'

const longestSide = 1920

/** A copy whose longer side is at most 1,920 px. A picture that can't be read or made smaller is returned as it is. */
export async function compress(file: File): Promise<File> {
  const bitmap = await createImageBitmap(file).catch(() => undefined)
  if (!bitmap) return file
  try {
    const fits = Math.max(bitmap.width, bitmap.height) <= longestSide
    // A JPEG would lose a GIF's motion and a PNG's transparency.
    if (fits && (file.type === 'image/gif' || file.size < 500_000)) return file
    const blob = await toJpeg(bitmap, fitWithin(bitmap, longestSide))
    if (!blob || (fits && blob.size >= file.size)) return file
    return new File([blob], `${file.name.replace(/\.\w+$/, '')}.jpg`, { type: blob.type })
  } finally {
    bitmap.close()
  }
}
