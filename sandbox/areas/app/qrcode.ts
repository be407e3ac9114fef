/*
 * Answers a request for a QR code: the text is turned into modules, drawn as an SVG and returned
 * as a PNG in Base64. Empty text or more than 500 characters is refused first.
 */
import { createRequire } from 'node:module'
import type { Handlers } from '../../core/handlers'
import { refuse } from '../../core/refuse'

const margin = 4
const pixelsPerModule = 10

/** The libraries load on first use, and with `require` because a handler can't await. */
function qrPicture(content: string) {
  const require = createRequire(import.meta.filename)
  const { create }: typeof import('qrcode') = require('qrcode')
  const { Resvg }: typeof import('@resvg/resvg-js') = require('@resvg/resvg-js')
  const { size, data } = create(content).modules
  // Modules come row by row. With size 21, index 22 is column 1 of row 1, so its square starts at
  // 5 5.
  const squares = [...data].map((isDark, at) =>
    isDark ? `M${margin + (at % size)} ${margin + Math.floor(at / size)}h1v1h-1z` : '',
  )
  // 21 modules make 29 units, or 290 pixels.
  const side = size + 2 * margin
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}"><path d="${squares.join('')}"/></svg>`
  const fitTo = { mode: 'zoom', value: pixelsPerModule } as const
  return new Resvg(svg, { background: '#fff', fitTo, font: { loadSystemFonts: false } }).render().asPng()
}

export const qrcodeActions = {
  'common/qrcode': ({ content }) =>
    content && content.length <= 500 ? qrPicture(content).toString('base64') : refuse('二维码内容有误'),
} satisfies Partial<Handlers>
