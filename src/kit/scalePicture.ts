export interface Size {
  width: number
  height: number
}

/** The size at which the longer side is at most `longestSide`. Nothing is enlarged. */
export function fitWithin({ width, height }: Size, longestSide: number): Size {
  const scale = Math.min(1, longestSide / Math.max(width, height))
  return { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) }
}

export function toJpeg(source: CanvasImageSource, { width, height }: Size) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')!
  context.fillStyle = 'white' // transparent pixels would turn black
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(source, 0, 0, width, height)
  return new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', 0.82))
}
