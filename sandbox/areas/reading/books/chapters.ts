import { refuse } from '../../../core/refuse'
import { findBook, type StoredBook } from './catalogue'

/*
 * A text has a line "# title" for each chapter, and a line for each paragraph; a line that begins with "<" is HTML.
 * Apart from the shop notes, which were written for the sandbox, they are Chinese classics in the public domain, as
 * transcribed by the chinese-poetry project; `texts/LICENSE` has its notice.
 */
const texts = import.meta.glob<string>('./texts/*.txt', { query: '?raw', import: 'default', eager: true })

interface Text {
  title: string
  lines: string[]
}

const parse = (name: string): Text[] =>
  texts[`./texts/${name}.txt`]!.split(/^# /m)
    .slice(1)
    .map(chapter => {
      const [title, ...lines] = chapter.trim().split('\n')
      return { title: title!, lines }
    })

/** Chapters of 2,000, 50,000 and 2,000 characters, cut from two classics in a row. */
function recital(): Text[] {
  const lines = [...parse('lunyu'), ...parse('shijing')].flatMap(({ title, lines }) => [`<h3>${title}</h3>`, ...lines])
  return Object.entries({ 开卷: 2000, 长卷: 50_000, 余韵: 2000 }).map(([title, size]) => {
    let length = 0
    const last = lines.findIndex(line => !line.startsWith('<') && (length += line.length) >= size)
    return { title, lines: lines.splice(0, last + 1) }
  })
}

export interface StoredChapter extends Text {
  /** The book's id × 1000 + `number`. */
  id: number
  /** From 1. */
  number: number
  book: StoredBook
}

const parsed = new Map<StoredBook, StoredChapter[]>()
export function chaptersOf(book: StoredBook) {
  if (!parsed.has(book)) {
    const chapters = book.text === 'recital' ? recital() : parse(book.text)
    parsed.set(
      book,
      chapters.map((text, index) => ({ ...text, id: book.id * 1000 + index + 1, number: index + 1, book })),
    )
  }
  return parsed.get(book)!
}

export const findChapter = (id: string | number) =>
  chaptersOf(findBook(Math.floor(Number(id) / 1000)))[(Number(id) % 1000) - 1] ?? refuse('章节不存在')

export const htmlOf = ({ lines }: StoredChapter, origin: string) =>
  lines
    .map(line => (line.startsWith('<') ? line : `<p style="text-indent: 2em">${line}</p>`))
    .join('\n')
    .replaceAll('src="pic/', `src="${origin}/files/pic/`)
