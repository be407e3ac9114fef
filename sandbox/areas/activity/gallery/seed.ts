import { film } from '../../../services/cdn/films'

const motifs = [
  ...['teapot', 'leaf-fluttering-in-wind', 'basket', 'sunrise-over-mountains', 'woman-farmer', 'camping'],
  ...['pot-of-food', 'herb', 'camera', 'national-park', 'people-hugging', 'trophy'],
]
/** Photos and films by activity. That of 22 is for the benchmark. */
const sizes: Record<number, [photos: number, films: number]> = { 12: [11, 2], 5: [6, 0], 6: [4, 1], 22: [300, 3] }

export function seedGallery(activity: number) {
  const [photos, films] = sizes[activity] ?? [0, 0]
  return {
    images: Array.from(
      { length: photos },
      (_, at) => `gallery/${activity}-${at + 1}/${motifs[at % motifs.length]}.png`,
    ),
    videos: motifs.slice(0, films).map(motif => film(motif, { shape: 'wide' }).path),
  }
}
