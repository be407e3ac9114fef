import type { RelayEntry, RelayHeader } from './api'

/** A line in the editor. */
export interface Line {
  key: number
  content: string
  uid: string | number
  /** The entry as the host sent it, and its position. Left out: the line was added on this page. */
  loaded?: { entry: RelayEntry; position: number }
  isEdited?: boolean
  isDeleted?: boolean
}

let lastKey = 0
export const newLine = (content: string, uid: string | number): Line => ({ key: ++lastKey, content, uid })
export const loadedLine = (entry: RelayEntry, position: number): Line => ({
  ...newLine(entry.content, entry.uid),
  loaded: { entry, position },
})

/** The header of a list; where its first entry lacks a field, that of `fallback`. */
export function headerOf([first]: RelayEntry[], fallback?: RelayHeader): RelayHeader {
  const { title = '', intro = '', example = '' } = { ...fallback, ...first }
  return { title, intro, example }
}

/** Of lines with the same text only the first stays. Deleted lines stay, and don't count. */
export function withoutDuplicates(lines: Line[]) {
  const seen = new Set<string>()
  return lines.filter(({ content, isDeleted }) => isDeleted || (!seen.has(content) && seen.add(content)))
}

const newEntry = ({ content, uid }: Line): RelayEntry => ({ type: 'text', content, uid })

/** What starts a list. */
export const firstEntries = (lines: Line[], header: RelayHeader) =>
  lines.map((line, at) => ({ ...newEntry(line), ...(at === 0 && header) }))

/** What continues a list: the new, the edited and the deleted lines. */
export function changedEntries(lines: Line[], header: RelayHeader): RelayEntry[] {
  const firstEdited = lines.find(({ loaded, isEdited, isDeleted }) => loaded && isEdited && !isDeleted)
  return lines.flatMap(line => {
    const { loaded, content, isEdited, isDeleted } = line
    if (!loaded) return newEntry(line)
    if (!isEdited && !isDeleted) return []
    return {
      ...loaded.entry,
      content,
      ...(line === firstEdited && header),
      ...(isEdited && { edit_index: loaded.position }),
      ...(isDeleted && { del_index: loaded.position }),
    }
  })
}

/** The lines whose change isn't yet in the host's `current` list, at their positions there. */
export function stillToSend(lines: Line[], current: RelayEntry[]): Line[] {
  const positionOf = ({ content, uid }: Pick<Line, 'content' | 'uid'>) =>
    current.findIndex(entry => entry.content === content && String(entry.uid) === String(uid))
  return lines.flatMap(line => {
    const position = line.loaded ? positionOf(line.loaded.entry) : -1
    if (line.loaded && position >= 0) return { ...line, loaded: { ...line.loaded, position } }
    const isWritten = !line.loaded || (line.isEdited && !line.isDeleted)
    return isWritten && positionOf(line) < 0 ? { ...line, loaded: undefined } : []
  })
}
