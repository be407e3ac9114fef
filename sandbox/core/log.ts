import { memory } from './tables'

/** One API call, device request or socket message. */
export interface LogEntry {
  id: number
  at: number
  kind: 'api' | 'phone' | 'chat' | 'channel'
  what: string
  sent: unknown
  /** The sender, if known. */
  who?: string
  reply?: unknown
  /** What the phone got in place of the reply, such as "HTTP 502". */
  instead?: string
  headers?: Record<string, string>
  ms?: number
}

export const log = memory<LogEntry[]>('log', () => [])
const last = memory('last log entry', () => ({ id: 0 }))

const secret =
  /pass|pwd|captcha|^(sms_|ems_|mobile_)?code$|token|sig(n|nature)?$|secret|access_?key|jump_key|id_card_(number|image)|sp_card_|idcard/i
/** An ID number, by its date of birth: forms also send it as a plain `value`. */
const idNumber = /\b\d{6}(19|20)\d\d[01]\d[0-3]\d{4}[\dX]\b/gi
const hidden = '••••'

/** Masks passwords, codes, tokens and signatures for the log, also inside JSON strings and URLs. */
export function masked(value: unknown, name = ''): unknown {
  if (Array.isArray(value)) return value.slice(0, 20).map(item => masked(item, name))
  if (value && typeof value === 'object')
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, masked(inner, key)]))
  // Small numbers are flags, and a numeric `code` is a reply's status.
  if (typeof value === 'number') return secret.test(name) && name !== 'code' && value > 999 ? hidden : value
  if (typeof value !== 'string' || !value) return value
  if (secret.test(name)) return hidden
  if (/^\s*[[{]/.test(value))
    try {
      return JSON.stringify(masked(JSON.parse(value)))
    } catch {}
  // The `code` of a share link is public.
  return value
    .replace(idNumber, hidden)
    .replace(/([\w-]+)=[^&#\s]+/g, (pair, key) => (key !== 'code' && secret.test(key) ? `${key}=${hidden}` : pair))
}

/** Drops the oldest entry of the most frequent action: a live asks for its counts every two seconds. */
function makeRoom() {
  const counts = new Map<string, number>()
  for (const { what } of log()) counts.set(what, (counts.get(what) ?? 0) + 1)
  const most = Math.max(...counts.values())
  const at = log().findIndex(({ what }) => counts.get(what) === most)
  log().splice(at, 1)
}

/** Returns the stored entry, so that the reply can be added to it later. */
export function addLogEntry(entry: Omit<LogEntry, 'id'>): LogEntry {
  const stored = { ...entry, id: ++last().id }
  log().push(stored)
  if (log().length > 500) makeRoom()
  return stored
}
