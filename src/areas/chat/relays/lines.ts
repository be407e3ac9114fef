import { meansSame } from '@/common/data/edits'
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

/**
 * The user's changes to the `loaded` list that the host's `current` one still lacks, with the positions of their lines
 * there: lines move up when somebody deletes one, and a try without an answer may have arrived.
 */
export function stillToSend(
  lines: Line[],
  { loaded, current }: Record<'loaded' | 'current', RelayEntry[]>,
  isOwn: (line: Pick<Line, 'uid'>) => boolean,
): Line[] {
  const own = lines.filter(isOwn)
  const atHost = current.flatMap((entry, position) => (isOwn(entry) ? { position, content: entry.content } : []))
  /** Each line at the host stands for one of the page, also where two have the same words. */
  function take(text: string) {
    const at = atHost.findIndex(({ content }) => content === text)
    return at < 0 ? undefined : atHost.splice(at, 1)[0]!.position
  }

  // Nobody else changes them: the host has them as they were loaded, or it has taken changes.
  const ownWords = (entries: RelayEntry[]) => entries.flatMap(entry => (isOwn(entry) ? entry.content : [])).toSorted()
  const hasChanged = !meansSame(ownWords(loaded), ownWords(current))
  const open = hasChanged ? own.filter(line => line.isDeleted || take(line.content) === undefined) : own
  return open.flatMap(line => {
    const position = line.loaded && take(line.loaded.entry.content)
    if (position !== undefined) return { ...line, loaded: { ...line.loaded!, position } }
    const isWritten = !line.loaded || (line.isEdited && !line.isDeleted)
    return isWritten ? { ...line, loaded: undefined } : []
  })
}
