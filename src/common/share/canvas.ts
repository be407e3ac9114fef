interface Place {
  x: number
  y: number
}
interface Area extends Place {
  width: number
  height: number
  /** The corners' radius; half the width makes a circle. */
  round?: number
}
/** One thing on a picture. Texts stand with the middle of their first line on `y`. */
export type Item =
  /** `color` stands where the picture can't be had. */
  | ({ kind: 'picture'; src: string; color?: string } & Area)
  | ({ kind: 'box'; color: string } & Area)
  | ({ kind: 'code'; text: string; width: number } & Place)
  | ({
      kind: 'text'
      text: string
      size: number
      color: string
      bold?: boolean
      align?: 'left' | 'center' | 'right'
      /** Longer ones go on in the next line, and after `lines` they end in "…". */
      width?: number
      lines?: number
      lineHeight?: number
    } & Place)
export interface Drawing {
  width: number
  height: number
  items: Item[]
}

const scale = 3
const fonts = '-apple-system, "PingFang SC", "Noto Sans CJK SC", sans-serif'

/** Draws the items one over the other and returns the path of the picture. */
export async function draw({ width, height, items }: Drawing): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.width = width * scale
  canvas.height = height * scale
  const pen = canvas.getContext('2d')!
  pen.scale(scale, scale)
  const images = await Promise.all(items.map(imageOf))
  items.forEach((item, i) => paint(pen, item, images[i]))
  const file = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', 0.92))
  if (!file) throw new Error('图片生成失败')
  return URL.createObjectURL(file)
}

/** A QR code as a picture, with room around it and, where given, a logo in its middle. */
export const drawCode = (text: string, logo?: string) =>
  draw({
    width: 200,
    height: 200,
    items: [
      { kind: 'box', color: '#fff', x: 0, y: 0, width: 200, height: 200 },
      { kind: 'code', text, x: 10, y: 10, width: 180 },
      ...(logo
        ? ([
            { kind: 'box', color: '#fff', x: 78, y: 78, width: 44, height: 44, round: 6 },
            { kind: 'picture', src: logo, x: 82, y: 82, width: 36, height: 36, round: 4 },
          ] as const)
        : []),
    ],
  })

function paint(pen: CanvasRenderingContext2D, item: Item, image: HTMLImageElement | HTMLCanvasElement | undefined) {
  const { x, y } = item
  if (item.kind === 'text') return write(pen, item)
  if (item.kind === 'code') return void pen.drawImage(image!, x, y, item.width, item.width)
  const { width, height, round = 0 } = item
  pen.save()
  pen.beginPath()
  pen.roundRect(x, y, width, height, round)
  if (image instanceof HTMLImageElement) {
    const zoom = Math.max(width / image.naturalWidth, height / image.naturalHeight)
    const [w, h] = [image.naturalWidth * zoom, image.naturalHeight * zoom]
    pen.clip()
    pen.drawImage(image, x + (width - w) / 2, y + (height - h) / 2, w, h)
  } else {
    pen.fillStyle = item.color ?? '#eceef1'
    pen.fill()
  }
  pen.restore()
}

function write(pen: CanvasRenderingContext2D, item: Item & { kind: 'text' }) {
  const { text, size, color, bold, align = 'left', width = Infinity, lines = 1, lineHeight = size * 1.4 } = item
  pen.font = `${bold ? '600 ' : ''}${size}px ${fonts}`
  pen.fillStyle = color
  pen.textAlign = align
  pen.textBaseline = 'middle'
  breakLines(text, lines, line => pen.measureText(line).width <= width).forEach((line, i) =>
    pen.fillText(line, item.x, item.y + i * lineHeight),
  )
}

/** Latin words and numbers stay whole where a line can hold them. */
export function breakLines(text: string, count: number, fits: (line: string) => boolean): string[] {
  const parts = (text.match(/[\w.%]+|./gsu) ?? []).flatMap(part => (fits(part) ? [part] : [...part]))
  const lines = ['']
  for (const part of parts)
    if (fits(lines.at(-1) + part)) lines[lines.length - 1] += part
    else lines.push(part.trimStart())
  if (lines.length <= count) return lines
  const last = [...lines.slice(count - 1).join('')]
  while (last.length && !fits(`${last.join('')}…`)) last.pop()
  return [...lines.slice(0, count - 1), `${last.join('')}…`]
}

/* ---- pictures ---- */

async function imageOf(item: Item): Promise<HTMLImageElement | HTMLCanvasElement | undefined> {
  if (item.kind === 'picture') return load(item.src)
  if (item.kind !== 'code') return undefined
  const { toCanvas } = await import('qrcode')
  return toCanvas(item.text, { width: Math.round(item.width * scale), margin: 0, errorCorrectionLevel: 'Q' })
}

/** Undefined: it can't be had, or not soon. */
async function load(src: string) {
  if (!src) return undefined
  const late = new Promise<undefined>(done => setTimeout(done, 8000))
  // The page may have shown the same picture without asking for the right to draw it, and the browser kept that answer.
  const again = () => ask(`${src}${src.includes('?') ? '&' : '?'}cors`)
  return Promise.race([ask(src).catch(again), late]).catch(() => undefined)
}

async function ask(src: string) {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = src
  await image.decode()
  return image
}
