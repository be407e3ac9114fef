const longestSide = 1920

/** A copy whose longer side is at most 1,920 px. A picture that can't be read or made smaller is returned as it is. */
export async function compress(file: File): Promise<File> {
  const bitmap = await createImageBitmap(file).catch(() => undefined)
  if (!bitmap) return file
  try {
    const scale = Math.min(1, longestSide / Math.max(bitmap.width, bitmap.height))
    // A JPEG would lose a GIF's motion and a PNG's transparency.
    if (scale === 1 && (file.type === 'image/gif' || file.size < 500_000)) return file
    const blob = await toJpeg(bitmap, scale)
    if (!blob || (scale === 1 && blob.size >= file.size)) return file
    return new File([blob], `${file.name.replace(/\.\w+$/, '')}.jpg`, { type: blob.type })
  } finally {
    bitmap.close()
  }
}

function toJpeg(bitmap: ImageBitmap, scale: number) {
  const width = Math.max(1, Math.round(bitmap.width * scale))
  const height = Math.max(1, Math.round(bitmap.height * scale))
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  context.fillStyle = 'white' // transparent pixels would turn black
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(bitmap, 0, 0, width, height)
  return new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', 0.82))
}
