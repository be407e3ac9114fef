import { Unanswered } from '@/config/request'
import { session } from '@/config/session'
import { chooseImages, chooseVideo, type LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import { chooseImg } from '../app/comjs'
import { requireCode } from '../data/reply'
import { useSubmit } from '../data/submit'
import { uploadToStore } from '../ossutil/uploadFile'
import { isOwnId } from '../people/follow'

export type MediaKind = 'image' | 'video'
type Change = (kind: MediaKind, urls: string[]) => Promise<{ code: number; msg: string }>

interface Gallery {
  /** The requests that record and remove files. */
  store: Change
  destroy: Change
  /** Reads the gallery again: after a change, and after no answer to one. */
  reload: () => unknown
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
  if (kind === 'image') return chooseImages({ source, count })
  const video = await chooseVideo({ source, maxSeconds })
  return video ? [video] : []
}

/** Uploads side by side. The URLs are in the order in which the uploads ended; undefined as soon as one fails. */
async function uploadAll(kind: MediaKind, files: LocalFile[]) {
  const urls: string[] = []
  try {
    await Promise.all(files.map(async file => urls.push(await uploadToStore(file, `uploads/front/${kind}/`))))
    return urls
  } catch (error) {
    if (!(error instanceof Unanswered)) throw error
  }
}

/** Adds photos and videos to a gallery, and removes them. A pick is recorded whole or not at all. */
export function useGalleryChanges({ store, destroy, reload, uploadFailed, storeLost }: Gallery) {
  async function send(change: ReturnType<Change>, success: string) {
    const { code, msg } = requireCode(await change)
    toast(code === 200 ? success : msg)
    if (code === 200) reload()
  }

  async function uploadAndStore(kind: MediaKind, files: LocalFile[]) {
    const senderId = session.user?.id
    const urls = await uploadAll(kind, files)
    // The object store knows no login, so a long upload can outlast its sender's.
    if (!isOwnId(senderId)) throw new Unanswered('userChanged')
    if (urls) await send(store(kind, urls), '上传成功')
    else toast(uploadFailed?.[kind] ?? '上传失败')
  }
  const { submit: upload } = useSubmit(
    (kind: MediaKind, files: LocalFile[]) => uploadAndStore(kind, files).finally(loading('上传中')),
    { lost: storeLost, onLost: reload },
  )
  const { submit: remove } = useSubmit(
    (kind: MediaKind, urls: string[]) => send(destroy(kind, urls), '删除成功').finally(loading()),
    { onLost: reload },
  )

  /** Asks for the source, then for photos or one video. */
  async function add(kind: MediaKind, limits: Limits = {}) {
    const files = await pickFiles(kind, limits)
    if (files.length) await upload(kind, files)
  }
  return { add, remove }
}
