import type { MediaKind } from '@/common/media/gallery'
import type { Id } from '@/config/request'

/** `id` is the activity's; `value` holds full addresses, joined by ",". */
export type GalleryChange = { id: Id; type: MediaKind; value: string }

declare module '@/config/request' {
  interface Api {
    'activity/fileStore': { send: GalleryChange }
    'activity/fileDestroy': { send: GalleryChange }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    'pages/report/demeanour': { query: { id: Id } }
  }
}
