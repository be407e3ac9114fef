import { memory } from './tables'

/** One call to the host, one thing that the phone was asked, one message over the chat line. */
export interface LogEntry {
  id: number
  at: number
  kind: 'api' | 'phone' | 'chat' | 'channel'
  what: string
  sent: unknown
  /** Who sent it, as far as that is known. */
  who?: string
  reply?: unknown
  headers?: Record<string, string>
  ms?: number
}

export const log = memory<LogEntry[]>('log', () => [])
const last = memory('last log entry', () => ({ id: 0 }))

const secret = /pass|pwd|captcha|^(sms_|ems_)?code$|token|sig(n|nature)?$|secret|access_?key|jump_key/i
const hidden = '••••'

/** Nobody's password, code, token or signature stands in a log, also not within a text. */
export function masked(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.slice(0, 20).map(item => masked(item, name))
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, masked(inner, key)]))
  // Small numbers are flags, and a reply's `code` says how it went.
  if (typeof value === 'number') return secret.test(name) && name !== 'code' && value > 999 ? hidden : value
  if (typeof value !== 'string' || !value) return value
  if (secret.test(name)) return hidden
  if (/^\s*[[{]/.test(value))
    try {
      return JSON.stringify(masked(JSON.parse(value)))
    } catch {}
  // A shared link's `code` is for everybody.
  return value.replace(/([\w-]+)=[^&#\s]+/g, (pair, key) =>
    key !== 'code' && secret.test(key) ? `${key}=${hidden}` : pair,
  )
}

/** Keeps it; what is only known later can be added to the returned entry. */
export function addLogEntry(entry: Omit<LogEntry, 'id'>): LogEntry {
  const kept = { ...entry, id: ++last().id }
  log().push(kept)
  if (log().length > 500) log().shift()
  return kept
}
