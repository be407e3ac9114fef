import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { madeFiles } from './cache'
import type { CdnFile } from './range'
import { hueOf, rasterise } from './raster'
import { emojiShape, withShapes } from './shapes'

/* Films that really play: an emoji moves to a tune. Each is made when it is first asked for; its path says how. */

const sizes = {
  tall: { width: 360, height: 640 },
  wide: { width: 640, height: 360 },
  square: { width: 480, height: 480 },
}
interface Recipe {
  emoji: string
  shape: keyof typeof sizes
  /** 1 to 60. */
  seconds: number
}

/** The CDN paths and the size of the film of a Fluent emoji. It costs nothing until somebody fetches it. */
export function film(emoji: string, { shape = 'tall', seconds = 6 }: Partial<Omit<Recipe, 'emoji'>> = {}) {
  const name = `film/${emoji}_${shape}_${seconds}`
  return { path: `${name}.mp4`, cover: `${name}.png`, playlist: `${name}.m3u8`, seconds, ...sizes[shape] }
}

function drawings({ emoji, shape }: Recipe) {
  const { width, height } = sizes[shape]
  const hue = hueOf(emoji)
  const side = 200
  const svg = (w: number, h: number, body: string) =>
    `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}">${body}</svg>`
  const ground = `<linearGradient id="ground" x2=".4" y2="1"><stop stop-color="hsl(${hue} 70% 78%)"/><stop offset="1" stop-color="hsl(${hue + 40} 45% 34%)"/></linearGradient><rect fill="url(#ground)" width="${width}" height="${height}"/>`
  const figure = (x: number, y: number) =>
    `<svg x="${x}" y="${y}" width="${side}" height="${side}" viewBox="0 0 32 32">${emojiShape(emoji)}</svg>`
  return {
    background: svg(width, height, ground),
    sprite: svg(side, side, figure(0, 0)),
    firstFrame: svg(width, height, ground + figure((width - side) / 2, (height - side) / 2)),
  }
}

/** In a thread of its own: the encoder blocks, and hooks the process's error handlers. */
async function encode(recipe: Recipe, container: string) {
  const { background, sprite } = drawings(recipe)
  const tune = hueOf(recipe.emoji)
  const workerData = { background, sprite: await withShapes(sprite), seconds: recipe.seconds, tune, container }
  const worker = new Worker(`${import.meta.dirname}/filmWorker.js`, { workerData, execArgv: [] })
  try {
    const [bytes] = await once(worker, 'message')
    return bytes as Uint8Array<ArrayBuffer>
  } finally {
    void worker.terminate()
  }
}

let queue: Promise<unknown> = Promise.resolve()

/** One film at a time: a feed asks for many at once. */
function encodeOnce(recipe: Recipe, container: string) {
  const key = JSON.stringify([recipe, container])
  if (!madeFiles.has(key)) {
    const bytes = queue.then(() => encode(recipe, container))
    madeFiles.set(key, bytes)
    queue = bytes.catch(() => madeFiles.delete(key))
  }
  return madeFiles.get(key)!
}

/** The file at a path that `film` gave; undefined for any other. `asCover` gives a film's first frame in its place. */
export async function filmFile(path: string, { asCover = false } = {}): Promise<CdnFile | undefined> {
  const [, name, emoji, shape, seconds, ending] =
    /^film\/(([\w-]+)_(tall|wide|square)_([1-9]\d?))\.(mp4|png|m3u8|ts)$/.exec(path) ?? []
  if (!emoji || Number(seconds) > 60) return undefined
  const recipe = { emoji, shape: shape as Recipe['shape'], seconds: Number(seconds) }
  if (asCover || ending === 'png')
    return {
      type: 'image/png',
      bytes: await rasterise(drawings(recipe).firstFrame, { font: { loadSystemFonts: false } }),
    }
  if (ending === 'm3u8') {
    const playlist = `#EXTM3U\n#EXT-X-TARGETDURATION:${seconds}\n#EXTINF:${seconds},\n${name}.ts\n#EXT-X-ENDLIST\n`
    return { type: 'application/vnd.apple.mpegurl', bytes: new TextEncoder().encode(playlist) }
  }
  return { type: ending === 'ts' ? 'video/mp2t' : 'video/mp4', bytes: await encodeOnce(recipe, ending!) }
}
