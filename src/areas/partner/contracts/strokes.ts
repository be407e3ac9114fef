/** In CSS pixels from the pad's top left corner. */
export interface Point {
  x: number
  y: number
}
/** One touch, from landing to lifting. */
export type Stroke = Point[]
export interface Size {
  width: number
  height: number
}

const ink = '#1A1A1A'
const lineWidth = 2

/** Joins the points by straight segments. A single point is a dot. */
export function drawStroke(context: CanvasRenderingContext2D, points: Stroke) {
  Object.assign(context, { strokeStyle: ink, fillStyle: ink, lineWidth, lineCap: 'round', lineJoin: 'round' })
  context.beginPath()
  if (points.length === 1) {
    context.arc(points[0]!.x, points[0]!.y, lineWidth / 2, 0, 2 * Math.PI)
    context.fill()
  } else {
    for (const { x, y } of points) context.lineTo(x, y)
    context.stroke()
  }
}

/** Paints a white sheet and the strokes on it. */
export function drawSheet(context: CanvasRenderingContext2D, { width, height }: Size, strokes: Stroke[]) {
  context.fillStyle = '#fff'
  context.fillRect(0, 0, width, height)
  for (const stroke of strokes) drawStroke(context, stroke)
}

/** The same on every phone: sharp enough for print, and small enough for a form field. */
const pictureScale = 2

/** The writing as a PNG. The pad is written on sideways, so the picture is turned a quarter anticlockwise. */
export function uprightPicture(pad: Size, strokes: Stroke[]) {
  const canvas = document.createElement('canvas')
  canvas.width = pad.height * pictureScale
  canvas.height = pad.width * pictureScale
  const context = canvas.getContext('2d')!
  context.scale(pictureScale, pictureScale)
  context.translate(0, pad.width)
  context.rotate(-Math.PI / 2)
  drawSheet(context, pad, strokes)
  return new Promise<Blob | null>(done => canvas.toBlob(done, 'image/png'))
}
