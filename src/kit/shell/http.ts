import { CapacitorHttp } from '@capacitor/core'
import type { HttpCall, HttpReply } from '../http'
import { phone } from '../native'
import { toDataUrl } from './dataUrl'

/** The plugin sends a body only with a `content-type`. It adds a form's boundary to it. */
function typeOf(body: HttpCall['body']): Record<string, string> {
  if (body instanceof FormData) return { 'content-type': 'multipart/form-data' }
  return body instanceof URLSearchParams ? { 'content-type': 'application/x-www-form-urlencoded' } : {}
}

/** A form as the plugin takes it. Android breaks a form at some letters outside ASCII in a file's name. */
const entriesOf = (form: FormData) =>
  Promise.all(
    [...form].map(async ([key, value]) => {
      if (typeof value === 'string') return { type: 'string', key, value }
      const [, content = ''] = (await toDataUrl(value)).split(',')
      const fileName = value.name.replace(/[^\w.-]/g, '_')
      const contentType = value.type || 'application/octet-stream'
      return { type: 'base64File', key, value: content, contentType, fileName }
    }),
  )

export async function callFromPhone(
  url: string | URL,
  { method, headers, body, timeout }: HttpCall & { timeout: number },
): Promise<HttpReply> {
  const isForm = body instanceof FormData
  const sending = CapacitorHttp.request({
    url: String(url),
    method,
    headers: { ...typeOf(body), ...headers },
    data: isForm ? await entriesOf(body) : body && String(body),
    ...(isForm && { dataType: 'formData' }),
    // Without these, a call that nobody answers never ends on Android. Each counts anew, so the whole has its own limit.
    // Android tries one address of the host after the other: a payment must not go out once the app has given it up.
    // iOS takes this limit for the reply too.
    connectTimeout: phone.platform === 'ios' ? timeout : Math.min(timeout, 20_000),
    readTimeout: timeout,
  })
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error(`No reply within ${timeout} ms`)), timeout)
  })
  try {
    const { status, data } = await Promise.race([sending, limit])
    // The plugin parses JSON by itself.
    return { status, text: typeof data === 'string' ? data : JSON.stringify(data) }
  } finally {
    clearTimeout(timer)
  }
}
