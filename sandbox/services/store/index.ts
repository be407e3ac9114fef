import { createHmac } from 'node:crypto'
import { Hono } from 'hono'
import { keepFile } from '../cdn'
import { storeKeys } from './keys'

type Condition = ['content-length-range', number, number] | ['starts-with', `$${string}`, string]

/** Why the store rejects an upload form; undefined when it is valid. */
function rejectionReason(form: Record<string, string | File>, size: number) {
  const policy = String(form.policy)
  const signature = createHmac('sha1', storeKeys.VITE_STORE_SECRET).update(policy).digest('base64')
  if (form.OSSAccessKeyId !== storeKeys.VITE_STORE_KEY) return 'This key is unknown'
  if (form.signature !== signature) return 'The signature does not match'
  const { expiration, conditions } = JSON.parse(atob(policy)) as { expiration: string; conditions: Condition[] }
  if (!(Date.parse(expiration) > Date.now())) return 'The policy has expired'
  const broken = conditions.find(([kind, first, second]) =>
    kind === 'content-length-range'
      ? size < Number(first) || size > Number(second)
      : !String(form[String(first).slice(1)]).startsWith(String(second)),
  )
  return broken && `The policy forbids it: ${JSON.stringify(broken)}`
}

/** The object store. An upload is available on the CDN at once. */
export const store = new Hono().post('/store', async call => {
  const { file, ...form } = await call.req.parseBody()
  if (!(file instanceof File) || !form.key) return call.text('A file and its key are needed', 400)
  const reason = rejectionReason(form, file.size)
  if (reason) return call.text(reason, 403)
  keepFile({ name: file.name, type: file.type, bytes: new Uint8Array(await file.arrayBuffer()) }, String(form.key))
  return call.body(null, form.success_action_status === '200' ? 200 : 204)
})
// What lies in the store is read from it under the same path as from the CDN.
store.get('/store/*', call => call.redirect(call.req.path.replace('/store/', '/files/')))
