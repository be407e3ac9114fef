/*
 * Writes a PDF by hand, as text, and stores it among the CDN's documents. The objects refer to
 * each other by number, which is their place in the array plus one, so a new one belongs at the
 * end.
 */
import { documents } from '.'

/** UTF-16 as hexadecimal digits, which keeps the whole file in ASCII. */
const hex = (text: string) =>
  Array.from({ length: text.length }, (_, at) => text.charCodeAt(at).toString(16).padStart(4, '0')).join('')

/** Puts a one-page PDF on the CDN and returns its path. A line holds about 34 characters. The viewer brings the font. */
export function addPdf(path: string, title: string, lines: string[]) {
  const body = lines.map(line => `<${hex(line)}> '`).join(' ')
  // The `'` operator moves down by the leading of 28 before it shows a line, so the first line
  // stands 44 below the title.
  const text = `BT /F1 22 Tf 60 760 Td <${hex(title)}> Tj /F1 14 Tf 28 TL 0 -16 Td ${body} ET`
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UCS2-H /DescendantFonts [6 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 2 >> /FontDescriptor 7 0 R /W [1 95 500] >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [0 -200 1000 900] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
  ]
  let file = '%PDF-1.4\n'
  let index = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  objects.forEach((object, at) => {
    // The offset is taken before the object is appended. It counts characters, which equal bytes
    // only while the file is ASCII.
    index += `${String(file.length).padStart(10, '0')} 00000 n \n`
    file += `${at + 1} 0 obj\n${object}\nendobj\n`
  })
  const trailer = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`
  documents.set(path, { type: 'application/pdf', text: file + index + trailer })
  return path
}
