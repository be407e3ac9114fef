import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { keepFile } from '../cdn'
import { memory } from '../../core/tables'
import { refuse } from '../../core/refuse'

const limit = 100 * 1024 * 1024
/** Addresses that wait for their file, and the key that each asks for. */
const open = memory('im: uploads', () => new Map<string, string>())

export function openUpload({ name, size }: { name: string; size: number }) {
  if (size > limit) refuse('文件大小不能超过100M', 413)
  const ending = /\.\w+$/.exec(name)?.[0] ?? ''
  const path = `im/${crypto.randomUUID()}${ending}`
  const key = crypto.randomUUID()
  open().set(path, key)
  return { path, key }
}

/** What a browser would run as a page is only handed out as a file. */
const harmless = /^(image\/(?!svg)|audio\/|video\/|application\/pdf)/

export const chatFiles = new Hono().use('/files/im/*', cors()).put('/files/im/:name', async call => {
  const path = `im/${call.req.param('name')}`
  const { key = '' } = call.req.query()
  if (!key || open().get(path) !== key) return call.text('Forbidden', 403)
  const bytes = new Uint8Array(await call.req.arrayBuffer())
  if (bytes.length > limit) return call.text('Too large', 413)
  open().delete(path)
  const type = call.req.header('content-type') ?? ''
  keepFile({ name: path, type: harmless.test(type) ? type : 'application/octet-stream', bytes }, path)
  return call.text('')
})
