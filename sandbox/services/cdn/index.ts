import { Hono } from 'hono'
import { memory } from '../../core/tables'
import { film, filmFile } from './films'
import { sendRange, type CdnFile } from './range'
import { hueOf, rasterise } from './raster'
import { emojiShape, withShapes } from './shapes'
import { spreadsheetFile } from './spreadsheets'

const files = memory('files', () => new Map<string, CdnFile>())

/** Stores a file on the CDN and returns its path. */
export function keepFile({ name, type, bytes }: { name: string; type: string; bytes: Uint8Array }, path?: string) {
  const extension = /\.\w+$/.exec(name)?.[0] ?? `.${type.split('/')[1] ?? 'bin'}`
  const where = path ?? `uploads/${files().size + 1}${extension}`
  files().set(where, { type, bytes })
  return where
}

/** The path in one of the CDN's addresses. Anything else stays as it is. */
export const cdnPath = (address: string) => address.replace(/^https?:\/\/[^/]+\/files\//, '')

/** An emoji on a background whose hue derives from its name. "?h=40" sets the hue; "?bare" omits the background. */
function draw(name: string, { h = String(hueOf(name)), bare }: Record<string, string>) {
  const background = `<defs><linearGradient id="ground" x2="1" y2="1"><stop stop-color="hsl(${h} 75% 95%)"/><stop offset="1" stop-color="hsl(${h} 60% 84%)"/></linearGradient></defs><path fill="url(#ground)" d="M0 0h64v64H0z"/>`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">${bare === undefined ? background : ''}<svg ${bare === undefined ? 'x="12" y="12" width="40" height="40"' : ''} viewBox="0 0 32 32">${emojiShape(name)}</svg></svg>`
}

/** CDN paths that the app hard-codes, mapped to the emoji to serve, such as "globe?bare". Areas add their own. */
export const emojiPictures = new Map([['cxsj/20b7cd68f9e6b148700251e108e7015.png', 'building-construction']])
/**
 * Documents that the app reads from the CDN, by path. Areas add their own. An SVG of type "image/png" is rasterised.
 */
export const documents = new Map<string, { type: string; text: string }>()

/** Files that take time to make, which a handler doesn't have, by their top folder. Areas add their own. */
export const madeOnFetch = new Map<string, (path: string) => Promise<CdnFile | undefined>>()

export const cdn = new Hono().get('/files/*', async call => {
  const path = decodeURIComponent(new URL(call.req.url).pathname.slice('/files/'.length))
  const headers = { 'cache-control': 'max-age=3600', 'access-control-allow-origin': '*' }
  const asCover = call.req.query('x-oss-process')?.startsWith('video/snapshot')
  const stored = files().get(path)
  // The sandbox can't decode an uploaded film, so a drawn frame of the same shape stands in for its first.
  const shape = Number(call.req.query('w')) > Number(call.req.query('h')) ? 'wide' : 'tall'
  const file =
    stored && asCover
      ? await filmFile(film('clapper-board', { shape }).cover)
      : (stored ??
        (await filmFile(path, { asCover })) ??
        (await spreadsheetFile(path)) ??
        (await madeOnFetch.get(path.split('/')[0]!)?.(path)))
  if (file) return sendRange(file, call.req.header('range'), headers)
  const png = { ...headers, 'content-type': 'image/png' }
  const document = documents.get(path)
  if (document?.type === 'image/png') return call.body(await rasterise(document.text), 200, png)
  if (document)
    return call.body(await withShapes(document.text), 200, { 'content-type': `${document.type}; charset=utf-8` })
  if (!/\.(png|jpe?g|gif|webp)$/.test(path)) return call.notFound()
  const [name = '', more] = (emojiPictures.get(path) ?? /([\w-]+)\.\w+$/.exec(path)![1]!).split('?')
  const query = { ...Object.fromEntries(new URLSearchParams(more)), ...call.req.query() }
  const fullWidth = query.bare === undefined ? 480 : 192 // bare pictures are icons
  const thumbnailSide = /^image\/resize,s_(\d+)/.exec(query['x-oss-process'] ?? '')?.[1]
  const width = Math.min(fullWidth, Number(thumbnailSide) || fullWidth)
  const options = { fitTo: { mode: 'width', value: width }, font: { loadSystemFonts: false } } as const
  return call.body(await rasterise(draw(name, query), options), 200, png)
})
