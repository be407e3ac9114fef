import { installed } from './native'

export interface HttpCall {
  method?: 'GET' | 'POST'
  headers?: Record<string, string>
  /** A text goes out under the `content-type` that `headers` names; the others bring their own. */
  body?: string | URLSearchParams | FormData
  /** For the whole call, in ms. */
  timeout?: number
}
export interface HttpReply {
  status: number
  text: string
}

/** False for what is a part of the app, or on the phone. */
export const isRemote = (address: string) => /^https?:/i.test(address) && new URL(address).origin !== location.origin

/** Larger files don't go through the phone's own HTTP, which takes them as base64 text and holds several copies. */
const largestForm = 10_000_000

/** The bytes of a form's files. */
export const formSize = (form: FormData) =>
  [...form.values()].reduce((sum, part) => sum + (typeof part === 'string' ? 0 : part.size), 0)

/**
 * Calls a host, and rejects if no reply comes in time. The installed app uses the phone's own HTTP: a web view would
 * first ask the host for leave (CORS), which hosts that have only known native apps don't give.
 */
export async function callHost(url: string | URL, { timeout = 60_000, ...call }: HttpCall = {}): Promise<HttpReply> {
  if (installed && !(call.body instanceof FormData && formSize(call.body) > largestForm))
    return (await import('./shell/http')).callFromPhone(url, { ...call, timeout })
  const reply = await fetch(url, { ...call, signal: AbortSignal.timeout(timeout) })
  return { status: reply.status, text: await reply.text() }
}
