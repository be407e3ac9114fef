import { colors } from '@/kit/colors'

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
/** One element of a drawing. For text, `y` is the middle of the first line. */
export type Item =
  | ({ kind: 'picture'; src: string } & Area)
  | ({ kind: 'box'; color: string } & Area)
  | ({ kind: 'code'; text: string; width: number; color?: string } & Place)
  | ({
      kind: 'text'
      text: string
      size: number
      color: string
      bold?: boolean
      align?: 'left' | 'center' | 'right'
      /** Longer text wraps, and is cut off with "…" after `lines`. */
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

/** Draws the items in order and returns the picture's object URL. */
export async function draw({ width, height, items }: Drawing): Promise<string> {
  const canvas = document.createElement('canvas')
  canvas.width = width * scale
  canvas.height = height * scale
  const context = canvas.getContext('2d')!
  context.scale(scale, scale)
  const images = await Promise.all(items.map(imageOf))
  items.forEach((item, i) => paint(context, item, images[i]))
  const file = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', 0.92))
  if (!file) throw new Error('图片生成失败')
  return URL.createObjectURL(file)
}

/** Draws on a picture, in its size. Rejects if it can't be loaded: the items are placed for what is printed on it. */
export async function drawOn(background: string, items: (size: { width: number; height: number }) => Item[]) {
  const image = await load(background)
  if (!image) throw new Error('背景图片加载失败')
  const size = { width: image.naturalWidth, height: image.naturalHeight }
  return draw({ ...size, items: [{ kind: 'picture', src: background, x: 0, y: 0, ...size }, ...items(size)] })
}

/** A QR code with a margin and an optional logo in its middle. A logo that can't be loaded leaves no patch. */
export const drawCode = async (text: string, { logo, color }: { logo?: string; color?: string } = {}) =>
  draw({
    width: 200,
    height: 200,
    items: [
      { kind: 'box', color: '#fff', x: 0, y: 0, width: 200, height: 200 },
      { kind: 'code', text, color, x: 10, y: 10, width: 180 },
      ...(logo && (await load(logo))
        ? ([
            { kind: 'box', color: '#fff', x: 78, y: 78, width: 44, height: 44, round: 6 },
            { kind: 'picture', src: logo, x: 82, y: 82, width: 36, height: 36, round: 4 },
          ] as const)
        : []),
    ],
  })

function paint(context: CanvasRenderingContext2D, item: Item, image: HTMLImageElement | HTMLCanvasElement | undefined) {
  const { x, y } = item
  if (item.kind === 'text') return write(context, item)
  if (item.kind === 'code') return void context.drawImage(image!, x, y, item.width, item.width)
  const { width, height, round = 0 } = item
  context.save()
  context.beginPath()
  context.roundRect(x, y, width, height, round)
  if (image instanceof HTMLImageElement) {
    const zoom = Math.max(width / image.naturalWidth, height / image.naturalHeight)
    const [w, h] = [image.naturalWidth * zoom, image.naturalHeight * zoom]
    context.clip()
    context.drawImage(image, x + (width - w) / 2, y + (height - h) / 2, w, h)
  } else {
    context.fillStyle = item.kind === 'box' ? item.color : colors.skeleton
    context.fill()
  }
  context.restore()
}

function write(context: CanvasRenderingContext2D, item: Item & { kind: 'text' }) {
  const { text, size, color, bold, align = 'left', width, lines = 1, lineHeight = size * 1.4 } = item
  context.font = `${bold ? '600 ' : ''}${size}px ${fonts}`
  context.fillStyle = color
  context.textAlign = align
  context.textBaseline = 'middle'
  // A line that is hardly too long, such as a name of four characters, is squeezed instead of cut.
  breakLines(text, lines, line => !width || context.measureText(line).width <= width * 1.05).forEach((line, i) =>
    context.fillText(line, item.x, item.y + i * lineHeight, width),
  )
}

/** Wraps text into at most `count` lines, keeping Latin words and numbers whole where they fit. */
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
  return toCanvas(item.text, {
    width: Math.round(item.width * scale),
    margin: 0,
    errorCorrectionLevel: 'Q',
    color: { dark: item.color },
  })
}

/** Undefined if the picture fails to load or takes too long. */
async function load(src: string) {
  if (!src) return undefined
  const late = new Promise<undefined>(done => setTimeout(done, 8000))
  // The browser may have cached this picture without CORS headers: retry under another URL.
  const again = () => loadImage(`${src}${src.includes('?') ? '&' : '?'}cors`)
  return Promise.race([loadImage(src).catch(again), late]).catch(() => undefined)
}

async function loadImage(src: string) {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = src
  await image.decode()
  return image
}
