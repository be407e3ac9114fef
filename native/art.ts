import { readFileSync, writeFileSync } from 'node:fs'
import { Resvg } from '@resvg/resvg-js'
import { PNG } from 'pngjs'
import { read } from './files.ts'

interface Look {
  /** The logo's share of the picture's shorter side. */
  size?: number
  /** The radius of the logo's corners, as a share of its side. Left out, they stay as they are drawn. */
  corners?: number
  background?: string
}

/** The App Store refuses an icon that has an alpha channel, even an opaque one. */
const withoutAlpha = (png: Buffer) => PNG.sync.write(PNG.sync.read(png), { colorType: 2 })

/** Draws the app's logo over one of the template's PNG files, in that file's size. */
export function drawLogo(file: string, { size = 1, corners, background }: Look = {}) {
  const header = readFileSync(file)
  const [width, height] = [header.readUInt32BE(16), header.readUInt32BE(20)]
  const side = Math.min(width, height) * size
  const logo = read('build/art/log.svg')
    .replace(
      /width="\d+" height="\d+"/,
      `x="${(width - side) / 2}" y="${(height - side) / 2}" width="${side}" height="${side}"`,
    )
    .replace(/rx="\d+"/, drawn => (corners === undefined ? drawn : `rx="${corners * 100}%"`))
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">${logo}</svg>`
  const png = new Resvg(svg, { background, font: { loadSystemFonts: false } }).render().asPng()
  writeFileSync(file, background ? withoutAlpha(png) : png)
}
