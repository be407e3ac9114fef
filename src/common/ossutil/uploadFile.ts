import { Unanswered, uploadTimeout } from '@/config/request'
import { session } from '@/config/session'
import { settings } from '@/config/settings'
import { awakeWhile } from '@/kit/awake'
import type { LocalFile } from '@/kit/device'
import { modal } from '@/kit/dialogs'
import { callHost } from '@/kit/http'
import { blobOf } from '@/kit/localFile'

/** A permission's lifetime: long, since a phone's clock may be days behind. */
const month = 30 * 24 * 3_600_000
const maxBytes = 2_097_152_000

/**
 * Uploads a picture or a video directly to the object store and returns its URL. Any failure rejects with `Unanswered`,
 * like a request. Whatever names the file at the host afterwards needs `noteUploader`.
 */
export async function uploadToStore(
  file: File | LocalFile,
  kind: 'uploads/front/image/' | 'uploads/front/video/',
): Promise<string> {
  if (!(file instanceof File) && !file.path) {
    void modal({ title: '错误', content: '请重试', cancel: false })
    throw new Unanswered('dropped')
  }
  try {
    const now = new Date()
    const folder = `${kind}${now.getFullYear()}/${now.getMonth() + 1}/`
    const extension = /\.(\w+)$/.exec(file.name)?.[1] ?? file.type.split('/')[1] ?? 'bin'
    const key = `${folder}${now.getTime()}${crypto.getRandomValues(new Uint32Array(1))[0]}.${extension}`
    await awakeWhile(send(key, await signPolicy(folder), file))
    return settings.files + key
  } catch (error) {
    throw Object.assign(new Unanswered('failed'), { message: `上传错误:${error}` })
  }
}

/**
 * Call it before an upload, and what it returns before the request that names the file at the host. The store knows no
 * login, so a long upload can outlast its user's: the action then ends, or the request would go out in another's name.
 */
export function noteUploader() {
  const uploaderId = session.user?.id
  return () => {
    if (session.user?.id !== uploaderId) throw new Unanswered('userChanged')
  }
}

async function send(key: string, permission: Record<string, string>, file: File | LocalFile) {
  const form = new FormData()
  for (const [name, value] of Object.entries({ key, ...permission, success_action_status: '200' }))
    form.set(name, value)
  const blob = await blobOf(file)
  form.set('file', blob, file.name) // must come last: the store ignores fields after the file
  const timeout = uploadTimeout(blob.size)
  const { status, text } = await callHost(settings.store.url, { method: 'POST', body: form, timeout })
  if (status !== 200) throw new Error(`${status} ${text}`)
}

/** Signs a policy that allows uploads into one folder for a month. */
async function signPolicy(folder: string) {
  const policy = btoa(
    JSON.stringify({
      expiration: new Date(Date.now() + month).toISOString(),
      conditions: [
        ['content-length-range', 0, maxBytes],
        ['starts-with', '$key', folder],
      ],
    }),
  )
  const { key, secret } = settings.store
  const bytes = (text: string) => new TextEncoder().encode(text)
  const signer = await crypto.subtle.importKey('raw', bytes(secret), { name: 'HMAC', hash: 'SHA-1' }, false, ['sign'])
  const signature = new Uint8Array(await crypto.subtle.sign('HMAC', signer, bytes(policy)))
  return { policy, OSSAccessKeyId: key, signature: btoa(String.fromCharCode(...signature)) }
}
