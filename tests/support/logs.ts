import { format } from 'node:util'

type Pattern = string | RegExp

let logged: string[] = []
let tolerated: { pattern: Pattern; required: boolean }[] = []
const matches = (text: string, pattern: Pattern) =>
  typeof pattern === 'string' ? text.includes(pattern) : pattern.test(text)

/** This test must log a warning or an error that matches. Any that no test has announced fails it. */
export const expectLog = (pattern: Pattern) => void tolerated.push({ pattern, required: true })
/** This test may log warnings or errors that match. */
export const allowLog = (pattern: Pattern) => void tolerated.push({ pattern, required: false })

/** Stands in for `console.warn` and `console.error`. */
export const recordLog = (...parts: unknown[]) =>
  // Vue appends the props of every parent component, which bury the warning.
  void logged.push(
    String(parts[0]).startsWith('[Vue warn]')
      ? parts.filter(part => typeof part === 'string').join(' ')
      : format(...parts),
  )

/** Throws for what was logged unannounced, or announced and not logged, since the last check. */
export function checkLogs() {
  const unexpected = logged.filter(text => !tolerated.some(({ pattern }) => matches(text, pattern)))
  const missing = tolerated.filter(({ pattern, required }) => required && !logged.some(text => matches(text, pattern)))
  logged = []
  tolerated = []
  if (unexpected.length) throw new Error(`Logged without expectLog():\n${[...new Set(unexpected)].join('\n\n')}`)
  if (missing.length) throw new Error(`Never logged: ${missing.map(({ pattern }) => pattern).join(', ')}`)
}
