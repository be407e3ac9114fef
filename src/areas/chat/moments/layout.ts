import { shareImg } from '@/common/pictures/address'
import { weightedLength } from '@/common/format/textLength'
import { settings } from '@/config/settings'
import type { Size } from '@/kit/scalePicture'

/** A card in the feed, or on its own page. */
export type Variant = 'list' | 'detail'

/** A narrow character counts 1; any other 16-bit unit counts 2. */
const getLength = (text: string) => weightedLength(text, 2)

export const isLongText = (text: string) => getLength(text) > 180

/* The box for a single picture or a poster, in units of the 750-wide design. */
const maxWidth = 500
const maxHeight = 350
const maxPosterHeightInList = 300

const fitRules: Record<Variant, (natural: Size, box: Size) => Size> = {
  list({ width, height }, box) {
    if (width <= box.width && height <= box.height) return { width, height }
    const ratio = width / height
    return ratio > 1
      ? { width: box.width, height: box.width / ratio }
      : { width: box.height * ratio, height: box.height }
  },
  detail({ width, height }, box) {
    const shownHeight = Math.min(height, box.height)
    return { width: Math.min((width * shownHeight) / height, box.width), height: shownHeight }
  },
}

/** The size in px at which a single picture or a poster is shown. `unit` is a 750th of the screen's width. */
export function fitPicture(natural: Size, variant: Variant, { unit = 1, isPoster = false } = {}): Size {
  const { width, height } = fitRules[variant](natural, { width: maxWidth * unit, height: maxHeight * unit })
  return { width, height: isPoster && variant === 'list' ? Math.min(height, maxPosterHeightInList * unit) : height }
}

/** A small square copy where the CDN can make one: nine full photos would make a card stutter. */
export const squareCopy = (url: string) =>
  url.startsWith(settings.files) && !url.includes('?') ? shareImg(url, 360, 360, 'fill') : url
