import { upload, Unanswered, type Upload } from '@/config/request'
import { chooseImages, type LocalFile } from '@/kit/device'
import { toast } from '@/kit/dialogs'
import { imgUrl } from './address'
import { chooseImg, type PictureSource } from './source'

export interface StoredPicture {
  /** What the host knows the picture by. Empty for a picture in the object store. */
  key: string
  /** Relative to the file CDN. */
  path: string
  url: string
}

/**
 * Uploads to the API host in one request: a single file as "file", a list as "file[0]", "file[1]" …
 * After a refusal `stored` is empty and `msg` says why, if the host did. No answer rejects with `Unanswered`.
 */
export async function uploadPictures(files: LocalFile | LocalFile[], options?: Upload) {
  const { code, msg, data } = await upload('ali_yun_img_upload/upload', files, options)
  const entries = code === 200 ? Object.entries(data ?? {}).filter(([, path]) => path) : []
  // A success without a picture may come with "success" as its text.
  return {
    msg: code === 200 ? '' : msg,
    stored: entries.map(([key, path]): StoredPicture => ({ key, path, url: imgUrl(path) })),
  }
}

/** Uploads one picture. A refusal is toasted and ends the action, as with `accepted`. */
export async function uploadPicture(file: LocalFile) {
  const { msg, stored } = await uploadPictures(file)
  const picture = stored.at(-1)
  if (picture) return picture
  toast(msg || '上传失败')
  throw new Unanswered('refused')
}

/** Asks for the source and its permission, then for the pictures. Empty when the user turns away. */
export async function pickPictures(
  how: { count?: number; crop?: number; compressed?: boolean } = {},
  askSource?: () => Promise<PictureSource | undefined>,
) {
  const source = await chooseImg(askSource)
  return source ? chooseImages({ source, ...how }) : []
}
