import type { ResvgRenderOptions } from '@resvg/resvg-js'
import { madeFiles } from './cache'
import { withShapes } from './shapes'

/** A hue that is always the same for a name. */
export const hueOf = (name: string) => [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 7)

/** Rasterises an SVG: phones are slow to draw an emoji's filters each time it scrolls into view. */
export function rasterise(svg: string, options?: ResvgRenderOptions) {
  async function render() {
    const { renderAsync } = await import('@resvg/resvg-js')
    return new Uint8Array((await renderAsync(await withShapes(svg), options)).asPng())
  }
  const key = JSON.stringify([svg, options?.fitTo])
  if (!madeFiles.has(key)) madeFiles.set(key, render())
  return madeFiles.get(key)!
}
