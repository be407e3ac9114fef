import { memory } from './memory'

/** One call to the host, one thing that the phone was asked, one message over the chat line. */
export interface Entry {
  at: number
  kind: 'api' | 'phone' | 'chat' | 'channel'
  what: string
  sent: unknown
  reply?: unknown
  headers?: Record<string, string>
  ms?: number
}

export const log = memory<Entry[]>('log', () => [])

const secret = /pass|pwd|^code$|sms_code|token|sign|secret|key$/i
/** Nobody's password, code or token stands in a log. */
export const masked = (value: unknown, name = ''): unknown => {
  if (Array.isArray(value)) return value.slice(0, 20).map(item => masked(item))
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, masked(inner, key)]))
  return secret.test(name) && value !== '' && typeof value === 'string' ? '••••' : value
}

export function note(entry: Entry) {
  log().push(entry)
  if (log().length > 500) log().shift()
}
