import { accepted, Unanswered } from '@/config/request'
import { chooseImages, chooseVideo, type LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { sendOnce } from '../data/sendOnce'
import { useSubmit } from '../data/submit'
import { noteUploader, uploadToStore } from '../ossutil/uploadFile'
import { chooseImg } from '../pictures/source'

export type MediaKind = 'image' | 'video'
type Change = (kind: MediaKind, urls: string[]) => Promise<{ code: number; msg: string }>

interface Gallery {
  /** The requests that record and remove files. */
  store: Change
  destroy: Change
  /** What holds the gallery: read again after a change, and after no answer to one. */
  record: { load: () => Promise<unknown>; failed: boolean }
  /** The toasts for a failed upload. */
  uploadFailed?: Record<MediaKind, string>
  /** The toast when `store` gets no answer. */
  storeLost?: string
}
interface Limits {
  /** The most photos in one pick. */
  count?: number
  maxSeconds?: number
}

async function pickFiles(kind: MediaKind, { count = 9, maxSeconds }: Limits) {
  const source = await chooseImg()
  if (!source) return []
  if (kind === 'image') return chooseImages({ source, count, compressed: true })
  const video = await chooseVideo({ source, maxSeconds })
  return video ? [video] : []
}

/**
 * The URLs in the order of the files; undefined as soon as one fails. One after the other: side by side, twenty photos
 * share a slow line until all of them run out of time.
 */
async function uploadAll(kind: MediaKind, files: LocalFile[]) {
  const urls: string[] = []
  try {
    for (const file of files) urls.push(await uploadToStore(file, `uploads/front/${kind}/`))
    return urls
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
  }
}

/** Adds photos and videos to a gallery, and removes them. A pick is recorded whole or not at all. */
export function useGalleryChanges({ store, destroy, record, uploadFailed, storeLost }: Gallery) {
  let storeOnce = sendOnce(store)

  async function send(change: ReturnType<Change>, success: string) {
    await accepted(change)
    toast(success)
    void record.load()
  }

  async function uploadAndStore(kind: MediaKind, files: LocalFile[]) {
    const checkUploader = noteUploader()
    const urls = await uploadAll(kind, files)
    checkUploader()
    if (urls) await send(storeOnce(kind, urls), '上传成功')
    else toast(uploadFailed?.[kind] ?? '上传失败')
  }
  const { submit: upload } = useSubmit(
    (kind: MediaKind, files: LocalFile[]) => uploadAndStore(kind, files).finally(loading('上传中')),
    {
      lost: storeLost,
      async onLost() {
        await record.load()
        if (!record.failed) storeOnce = sendOnce(store) // the gallery shows whether they have arrived
      },
    },
  )
  const { submit: remove } = useSubmit(
    (kind: MediaKind, urls: string[]) => send(destroy(kind, urls), '删除成功').finally(loading()),
    { onLost: record.load },
  )

  /** Asks for the source, then for photos or one video. */
  async function add(kind: MediaKind, limits: Limits = {}) {
    const files = await pickFiles(kind, limits)
    if (files.length) await upload(kind, files)
  }
  return { add, remove }
}
