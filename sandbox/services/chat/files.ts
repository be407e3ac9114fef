import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { keepFile } from '../cdn'
import { memory } from '../../core/tables'
import { refuse } from '../../core/refuse'

const limit = 100 * 1024 * 1024
/** Pending uploads: path → the key required to write it. */
const pendingUploads = memory('im: uploads', () => new Map<string, string>())

export function openUpload({ name, size }: { name: string; size: number }) {
  if (size > limit) refuse('文件大小不能超过100M', 413)
  const extension = /\.\w+$/.exec(name)?.[0] ?? ''
  const path = `im/${crypto.randomUUID()}${extension}`
  const key = crypto.randomUUID()
  pendingUploads().set(path, key)
  return { path, key }
}

/** Types that are safe to serve inline. Any other could run as a page, so it is served as a download. */
const inlineTypes = /^(image\/(?!svg)|audio\/|video\/|application\/pdf)/

export const chatFiles = new Hono().use('/files/im/*', cors()).put('/files/im/:name', async call => {
  const path = `im/${call.req.param('name')}`
  const { key = '' } = call.req.query()
  if (!key || pendingUploads().get(path) !== key) return call.text('Forbidden', 403)
  const bytes = new Uint8Array(await call.req.arrayBuffer())
  if (bytes.length > limit) return call.text('Too large', 413)
  pendingUploads().delete(path)
  const type = call.req.header('content-type') ?? ''
  keepFile({ name: path, type: inlineTypes.test(type) ? type : 'application/octet-stream', bytes }, path)
  return call.text('')
})
