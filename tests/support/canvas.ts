// happy-dom has no canvas. This one paints boxes and pictures, but no text: enough to scan what the app has drawn.
import { Resvg } from '@resvg/resvg-js'
import jsQR from 'jsqr'
import { onTestFinished, vi } from 'vitest'

type Area = [x: number, y: number, width: number, height: number]
type Size = { width: number; height: number }

const attributes = ([x, y, width, height]: Area) => `x="${x}" y="${y}" width="${width}" height="${height}"`
const render = ({ width, height }: Size, shapes: string) =>
  new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${shapes}</svg>`, {
    font: { loadSystemFonts: false },
  }).render()

/** A picture as a shape of the given area, with its own size. One that isn't a PNG is white. */
async function readPicture(address: string) {
  const bytes = Buffer.from(await (await fetch(address)).arrayBuffer())
  if (bytes.toString('latin1', 1, 4) !== 'PNG') {
    const [, width = 100, height = 100] = /^<svg[^>]* width="(\d+)" height="(\d+)"/.exec(bytes.toString()) ?? []
    return { width: +width, height: +height, shape: (area: Area) => `<rect ${attributes(area)} fill="white"/>` }
  }
  const href = `data:image/png;base64,${bytes.toString('base64')}`
  return {
    width: bytes.readUInt32BE(16),
    height: bytes.readUInt32BE(20),
    shape: (area: Area) => `<image ${attributes(area)} href="${href}"/>`,
  }
}

const contexts = new WeakMap<object, SvgContext>()
const pictures = new WeakMap<object, Awaited<ReturnType<typeof readPicture>>>()

/** Collects SVG shapes. A drawing keeps its layout size, whatever its scale. */
class SvgContext {
  shapes = ''
  fillStyle = ''
  zoom = 1
  private path: Area = [0, 0, 0, 0]

  scale = (zoom: number) => void (this.zoom = zoom)
  roundRect = (x: number, y: number, width: number, height: number) => void (this.path = [x, y, width, height])
  fill = () => void (this.shapes += `<rect ${attributes(this.path)} fill="${this.fillStyle}"/>`)
  measureText = (text: string) => ({ width: text.length * 20 })
  createImageData = (width: number, height: number) => ({ width, data: new Uint8ClampedArray(width * height * 4) })
  save() {}
  restore() {}
  beginPath() {}
  clip() {}
  clearRect() {}
  fillText() {}

  drawImage(source: Size, ...area: Area) {
    const picture = pictures.get(source)
    // A nested SVG clips its content.
    this.shapes += picture
      ? `<svg ${attributes(this.path)} viewBox="${this.path.join(' ')}">${picture.shape(area)}</svg>`
      : `<svg ${attributes(area)} viewBox="0 0 ${source.width} ${source.height}">${contexts.get(source)!.shapes}</svg>`
  }

  /** Only QR codes come this way: black on white. */
  putImageData({ width, data }: ImageData) {
    const isDark = (x: number, y: number) => x < width && data[4 * (y * width + x)]! < 128
    let runs = ''
    for (let y = 0; y < width; y++)
      for (let x = 0; x < width; x++) {
        const start = x
        while (isDark(x, y)) x++
        if (x > start) runs += `M${start} ${y}H${x}v1H${start}z`
      }
    this.shapes = `<rect width="${width}" height="${width}" fill="white"/><path d="${runs}"/>`
  }
}

/** Lets the app draw. The pictures are local files, so it needs `keepLocalFiles` too. */
export function provideCanvas() {
  const spies = [
    vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockImplementation(function (this: HTMLCanvasElement) {
      if (!contexts.has(this)) contexts.set(this, new SvgContext())
      return contexts.get(this) as never
    }),
    vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation(function (this: HTMLCanvasElement, done) {
      const { shapes, zoom } = contexts.get(this)!
      const png = render({ width: this.width / zoom, height: this.height / zoom }, shapes).asPng()
      done(new Blob([new Uint8Array(png)], { type: 'image/png' }))
    }),
    vi.spyOn(HTMLImageElement.prototype, 'decode').mockImplementation(async function (this: HTMLImageElement) {
      const picture = await readPicture(this.src)
      pictures.set(this, picture)
      Object.defineProperties(this, {
        naturalWidth: { value: picture.width },
        naturalHeight: { value: picture.height },
      })
    }),
  ]
  onTestFinished(() => spies.forEach(spy => spy.mockRestore()))
}

/** The text of the QR code in a picture. */
export async function decodePicture(address: string) {
  const { width, height, shape } = await readPicture(address)
  const { pixels } = render({ width, height }, shape([0, 0, width, height]))
  const found = jsQR(new Uint8ClampedArray(pixels), width, height, { inversionAttempts: 'dontInvert' })
  if (!found) throw new Error(`No QR code can be read in ${address}`)
  return found.data
}
