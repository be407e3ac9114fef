/** A part of a file, from the first byte to before the last, and what it is filled with. */
type Span = [start: number, end: number, filler: 0 | 0x20]

/** A copy that doesn't tell where a photo or a film was taken. Its place is blanked, and nothing is encoded anew. */
export async function withoutPosition(file: File) {
  const isFilm = file.type.startsWith('video/')
  if (!isFilm && !file.type.startsWith('image/')) return file
  // A file that can't be read is reported by whoever uses it.
  const spans = await (isFilm ? findInFilm(file) : findInPhoto(file)).catch(() => [])
  if (!spans.length) return file
  const parts: BlobPart[] = []
  let kept = 0
  for (const [begin, end, filler] of spans.sort(([a], [b]) => a - b)) {
    const start = Math.max(begin, kept) // fields with the same value may share it
    if (end <= start) continue
    parts.push(file.slice(kept, start), new Uint8Array(end - start).fill(filler))
    kept = end
  }
  return new File([...parts, file.slice(kept)], file.name, file)
}

/* ---- photos: the Exif record, also inside a HEIC, and the XMP text that editors and drones write ---- */

const positionTag = 0x8825
const lastPositionField = 0x1f
/** The bytes of one value, by its Exif type. */
const valueSizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8]
const positionInXmp = /(?:exif|drone-dji):gps\w+(?:=["']|>)([^"'<]+)/gi

async function findInPhoto(file: File) {
  const bytes = await file.arrayBuffer()
  const all = new DataView(bytes)
  const isJpeg = all.getUint16(0) === 0xffd8
  const text = new TextDecoder('latin1').decode(bytes)
  const inXmp = [...text.matchAll(positionInXmp)].map(({ 0: { length }, 1: value, index }): Span => {
    const end = index + length
    return [end - value!.length, end, 0x20]
  })
  const records = text.matchAll(/(?<=Exif\0\0|\0{4})(II\*\0|MM\0\*)/g)
  const inExif = [...records].flatMap(({ index }) => {
    try {
      // In a JPEG, the length of the segment stands 8 bytes before the record.
      const length = isJpeg ? all.getUint16(index - 8) - 8 : Math.min(bytes.byteLength - index, 65_536)
      return findInExif(new DataView(bytes, index, length))
    } catch {
      return [] // it is damaged, or only looks like a record
    }
  })
  return [...inExif, ...inXmp]
}

/** The list of the position's fields, and the values that didn't fit into it. */
function findInExif(record: DataView): Span[] {
  const isLittleEndian = record.getUint8(0) === 0x49
  const short = (at: number) => record.getUint16(at, isLittleEndian)
  const long = (at: number) => record.getUint32(at, isLittleEndian)
  const fieldsOf = (list: number) => Array.from({ length: short(list) }, (_, index) => list + 2 + 12 * index)

  const pointer = fieldsOf(long(4)).find(field => short(field) === positionTag)
  if (!pointer) return []
  const list = long(pointer + 8)
  const fields = fieldsOf(list)
  if (fields.some(field => short(field) > lastPositionField)) return [] // some programs leave a pointer to elsewhere
  const values = fields.flatMap(field => {
    const size = (valueSizes[short(field + 2)] ?? 0) * long(field + 4)
    const start = long(field + 8)
    return size > 4 && start + size <= record.byteLength ? [[start, start + size]] : []
  })
  const listEnd = list + 2 + 12 * fields.length
  return [[list, listEnd], ...values].map(([start, end]): Span => [
    record.byteOffset + start!,
    record.byteOffset + end!,
    0,
  ])
}

/* ---- films: MP4 and QuickTime ---- */

/** A text such as "+25.6066+100.2676/", or a box with numbers. */
const positionInFilm = /[+-]\d+\.\d+[+-]\d+\.\d+[+\-.\d]*\/|(?<=\0\0..)loci\0{4}/gs

async function findInFilm(file: File) {
  const [start, end] = await headerOf(file)
  const bytes = await file.slice(start, end).arrayBuffer()
  const found = new TextDecoder('latin1').decode(bytes).matchAll(positionInFilm)
  return [...found].map(({ 0: text, index }): Span => {
    const length = text.startsWith('loci') ? new DataView(bytes).getUint32(index - 4) - 4 : text.length
    return [start + index, start + index + length, 0x20]
  })
}

/** The box "moov". A film of many minutes is never read as a whole. */
async function headerOf(file: File): Promise<[start: number, end: number]> {
  for (let at = 0; at < file.size;) {
    const box = new DataView(await file.slice(at, at + 16).arrayBuffer())
    const size = box.getUint32(0) === 1 ? Number(box.getBigUint64(8)) : box.getUint32(0)
    if (box.getUint32(4) === 0x6d6f6f76) return [at, at + size]
    if (!size) break
    at += size
  }
  return [0, 0]
}
