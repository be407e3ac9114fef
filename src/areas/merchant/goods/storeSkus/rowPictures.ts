import { reactive, shallowReactive, type Ref } from 'vue'
import { uploadPictures } from '@/common/pictures/upload'
import { Unanswered, type Id } from '@/config/request'
import type { LocalFile } from '@/kit/device'
import { loading, toast } from '@/kit/dialogs'
import type { Combination } from '../combinations/rows'
import { pickCropped } from '../pickCropped'

interface Variant {
  upload: (file: LocalFile) => ReturnType<typeof uploadPictures>
  /** What a row keeps of its picture. */
  keeps: 'url' | 'path'
  /** The text of the loading indicator. */
  notice: string
}

export const builderUpload: Variant = { upload: uploadPictures, keeps: 'url', notice: '' }
export const olderUpload: Variant = {
  upload: file => uploadPictures([file], { base: 'second' }),
  keeps: 'path',
  notice: '图片上传中',
}

export type RowPictures = ReturnType<typeof useRowPictures>

/** The square picture of each SKU row. A row keeps its old picture until the new one is stored. */
export function useRowPictures(rows: Ref<Combination[]>, { upload, keeps, notice }: Variant) {
  /** By the key of their row: another value of a spec makes the rows anew. */
  const uploads = shallowReactive(new Map<Id, { src: string; isStored: Promise<boolean> }>())

  async function send(key: Id, file: LocalFile) {
    try {
      const picture = (await upload(file).finally(loading(notice, false))).stored.at(-1)
      const row = rows.value.find(one => one.key === key)
      if (picture && row) Object.assign(row, { picture: picture[keeps], pictureKey: picture.key })
      if (!picture) toast('上传失败')
      return !!picture
    } catch (error) {
      if (!(error instanceof Unanswered)) throw error
      toast('上传失败')
      return false
    } finally {
      uploads.delete(key)
    }
  }

  async function choose({ key }: Combination) {
    if (uploads.has(key)) return
    const [file] = await pickCropped(1)
    if (file) uploads.set(key, { src: file.path, isStored: send(key, file) })
  }

  /** Waits for the uploads on their way. If one fails, the user is told and the action ends, as with `accepted`. */
  async function finish() {
    const areStored = await Promise.all([...uploads.values()].map(({ isStored }) => isStored))
    if (areStored.includes(false)) throw new Unanswered('refused')
  }

  return reactive({ choose, finish, uploadingSrc: ({ key }: Combination) => uploads.get(key)?.src })
}
