import { format } from 'node:util'

type Pattern = string | RegExp

let logged: string[] = []
let expected: Pattern[] = []
const matches = (text: string, pattern: Pattern) =>
  typeof pattern === 'string' ? text.includes(pattern) : pattern.test(text)

/** This test must log a warning or an error that matches. Any that no test has announced fails it. */
export const expectLog = (pattern: Pattern) => void expected.push(pattern)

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
  const unexpected = logged.filter(text => !expected.some(pattern => matches(text, pattern)))
  const missing = expected.filter(pattern => !logged.some(text => matches(text, pattern)))
  logged = []
  expected = []
  if (unexpected.length) throw new Error(`Logged without expectLog():\n${[...new Set(unexpected)].join('\n\n')}`)
  if (missing.length) throw new Error(`Never logged: ${missing.join(', ')}`)
}
