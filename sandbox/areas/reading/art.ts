/*
 * Draws banners and posters for the reading area as SVG markup, on one of a few named colour
 * pairs. Both shapes put pale discs and an emoji behind white text and hand the result to the CDN
 * drawing service under the given path.
 */
import { addPicture, discs, type Colours } from '../../services/cdn/drawing'
import { emoji } from '../../services/cdn/shapes'

/* CDN pictures for headlines and the study centre. */

export const hues = {
  tea: ['#63b88f', '#25795a'],
  sunset: ['#ff8a5c', '#e8442e'],
  lake: ['#4fb0c6', '#23708c'],
  honey: ['#f4b94f', '#d97a1f'],
  plum: ['#9d86ee', '#5f45b8'],
} satisfies Record<string, Colours>
export type Hue = keyof typeof hues

/**
 * Text goes into the markup as it is, so callers must pass none with "<" or "&" in it.
 */
const line = (text: string, x: number, y: number, size: number, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="#fff" ${more}>${text}</text>`

/** 750 wide: a title with a few lines under it, and an emoji beside them. */
export function addBanner(path: string, hue: Hue, icon: string, [title = '', ...lines]: string[]) {
  // The banner grows by 52 for each line, keeping 110 below the last baseline: three lines give
  // 404, with the last at 294.
  const height = 260 + lines.length * 52 - 12
  const texts = lines.map((text, at) => line(text, 48, 190 + at * 52, 28, 'font-weight="400"')).join('')
  const side = discs(620, height / 2, '#fff') + emoji(icon, 530, height / 2 - 90, 180)
  return addPicture(path, 750, height, hues[hue], side + line(title, 46, 128, 46) + texts)
}

/** Upright, for the album. */
export function addPoster(path: string, hue: Hue, icon: string, title: string, text: string) {
  // The x of 375 is half the poster's width, and this makes it the middle of each text.
  const centred = 'text-anchor="middle"'
  const texts = line(title, 375, 720, 72, centred) + line(text, 375, 810, 34, `${centred} font-weight="400"`)
  return addPicture(path, 750, 1000, hues[hue], discs(375, 400, '#fff') + emoji(icon, 215, 240, 320) + texts)
}
