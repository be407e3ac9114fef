import { draw, type Item } from '@/common/share/canvas'
import type { Verse } from './api'

/** Draws the second page as an image the size of its background. */
export function drawPoster({ img, first, text }: Verse, { naturalWidth, naturalHeight }: HTMLImageElement) {
  const [width, height] = naturalWidth ? [naturalWidth, naturalHeight] : [750, 1624]
  const lineAt = (i: number) => 1500 - 56 * (text.length - 1 - i)
  const letters = text.flatMap((line, i) =>
    [...line].map((letter, j): Item => ({
      kind: 'text',
      text: letter,
      // The first line is indented for the large first word.
      x: 35 * (j + 1) + (i ? 15 : 80),
      y: lineAt(i),
      size: 30,
      color: '#fff',
    })),
  )
  return draw({
    width,
    height,
    items: [
      { kind: 'picture', src: img, x: 0, y: 0, width, height },
      { kind: 'text', text: first, x: 50, y: lineAt(0), size: 56, color: '#fff' },
      ...letters,
    ],
  })
}
