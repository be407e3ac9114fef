import type { Handlers } from '../../core/handlers'
import type { Person } from '../../core/people'
import { refuse } from '../../core/refuse'
import { table } from '../../core/tables'
import { keepFile } from '../../services/cdn'

/** Uploaded pictures and videos, by the key that the upload returned. */
const uploads = table<{ id: string; path: string; owner: number }>('uploads')

/** The CDN path of a picture that this user has uploaded; any other key is refused. */
export function uploadedPath(key: string, user: Person) {
  const upload = uploads.get(key)
  return upload?.owner === user.id ? upload.path : refuse('图片不存在')
}

export const uploadActions = {
  'ali_yun_img_upload/upload': (_, { files, user }) => {
    if (!files.length || !files.every(({ type }) => /^(image|video)\//.test(type))) refuse('请上传图片或视频')
    const kept = files.map(file => uploads.add({ id: crypto.randomUUID(), path: keepFile(file), owner: user.id }))
    return Object.fromEntries(kept.map(({ id, path }) => [id, path]))
  },
} satisfies Partial<Handlers>
