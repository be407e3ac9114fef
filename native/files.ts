import { readdirSync, readFileSync, writeFileSync } from 'node:fs'

export const read = (file: string) => readFileSync(file, 'utf8')

/** Fails where a newer template lacks the place, rather than leaving the project half set up. */
export function replaceIn(file: string, place: RegExp, replacement: string) {
  const text = read(file)
  if (text.search(place) < 0) throw new Error(`${file} has no ${place}`)
  writeFileSync(file, text.replace(place, replacement))
}

/** Puts our lines before `anchor`, between two comments by which the next run finds and replaces them. */
export function insertIn(file: string, anchor: RegExp, name: string, lines: string[]) {
  const comment = (text: string) => (file.endsWith('.xml') ? `<!-- ${text} -->` : `// ${text}`)
  const [start, end] = [comment(`generated: ${name}`), comment(`end of ${name}`)]
  writeFileSync(file, read(file).replace(new RegExp(`${start}[^]*?${end}\n`), ''))
  replaceIn(file, anchor, `${[start, ...lines, end].join('\n')}\n$&`)
}

export const filesUnder = (folder: string, name: RegExp) =>
  (readdirSync(folder, { recursive: true }) as string[])
    .filter(file => name.test(file))
    .map(file => `${folder}/${file}`)
