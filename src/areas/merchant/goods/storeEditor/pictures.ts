import { computed, reactive, ref, watch } from 'vue'
import { usePictures } from '@/common/pictures/field'
import { useSinglePicture } from '@/common/pictures/single'
import type { StoredPicture } from '@/common/pictures/upload'
import { loading } from '@/kit/dialogs'
import { pickCropped } from '../pickCropped'
import type { PictureMap } from './api'
import type { LoadedGoods } from './kind'

const mapOf = (pictures: StoredPicture[]): PictureMap =>
  Object.fromEntries(pictures.map(({ key, path }) => [key, path]))

export type GoodsPictures = ReturnType<typeof useGoodsPictures>

/** The main picture and up to five for the carousel. */
export function useGoodsPictures(carouselShape: () => number) {
  let shape = 1
  const base = 'second'
  const main = useSinglePicture({ base, asList: true, pick: () => pickCropped(shape) })
  const carousel = usePictures({
    base,
    max: 5,
    to: 'hostBatch',
    needsAll: true,
    pick: () => pickCropped((shape = carouselShape())),
  })

  watch(
    () => main.tile?.state === 'uploading' || carousel.isUploading,
    (isUploading, _, onCleanup) => isUploading && onCleanup(loading('图片上传中', false)),
  )

  // From the first picture on, the main picture's place counts, whether it is filled or not.
  const inCarousel = computed(() => carousel.tiles.filter(tile => tile.stored).length)
  const isCounting = ref(false)
  watch([() => main.url, inCarousel], () => (isCounting.value = true), { once: true })
  const shopImgLong = computed(() => (isCounting.value ? inCarousel.value + 1 : 0))

  function reset({ figure, shopImg }: LoadedGoods) {
    main.reset(figure, '0')
    carousel.reset(shopImg.map((path, at) => ({ key: String(at), path })))
    isCounting.value = true
  }

  /** Waits for the uploads. */
  async function finish() {
    const [stored] = await Promise.all([carousel.finish(), main.finish()])
    return { main: mapOf(main.stored), carousel: mapOf(stored) }
  }
  return reactive({ main, carousel, shopImgLong, reset, finish })
}
