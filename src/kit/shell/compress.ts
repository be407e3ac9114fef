import { fitWithin, toJpeg } from '../scalePicture'

const longestSide = 1920

/** Whether the phone can show it: a photo may be too large to be decoded whole, and still be shown. */
export async function isReadable(file: File) {
  const src = URL.createObjectURL(file)
  const picture = Object.assign(new Image(), { src })
  try {
    await new Promise((done, fail) => Object.assign(picture, { onload: done, onerror: fail }))
    return true
  } catch {
    return false
  } finally {
    URL.revokeObjectURL(src)
  }
}

/**
 * A copy whose longer side is at most 1,920 px. A picture that can't be made smaller is returned as it is; undefined:
 * this phone can't read it.
 */
export async function compress(file: File): Promise<File | undefined> {
  const bitmap = await createImageBitmap(file).catch(() => undefined)
  if (!bitmap) return (await isReadable(file)) ? file : undefined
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
