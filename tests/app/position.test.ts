/*
 * Tests that `withoutPosition` removes the place from picked photos and films before anything else
 * sees it. Files are compared as text with one letter per byte. The position must be blanked in
 * place, so the length and all other bytes stay the same. A file in which no position can be found
 * comes back as the same object.
 */
import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { withoutPosition } from '@/kit/shell/position'

/**
 * Latin-1 turns each byte into exactly one letter, so places and lengths in the text are those in
 * the file.
 */
const latin1 = async (file: File) => Buffer.from(await file.arrayBuffer()).toString('latin1')
/** The latitude 25.6066 as Exif writes it: 25/1, 36/1, 2376/100. */
const exifLatitude = '\0\0\0\x19\0\0\0\x01\0\0\0\x24\0\0\0\x01\0\0'
/** What photo editors write beside it. */
const xmp =
  '<rdf:Description exif:GPSLatitude="25,36.396N" tiff:Make="Maker"><exif:GPSLongitude>100,16E</exif:GPSLongitude>'

test.each([
  ['photo.jpg', 'image/jpeg', [exifLatitude, '25,36', '100,16'], ['Phone', ' tiff:Make="Maker"']],
  ['film.mp4', 'video/mp4', ['+25.6066+100.2676', '\x19\x9b'], ['avc1']],
])('a picked %s keeps all but the position where it was taken', async (name, type, position, others) => {
  const picked = new File([readFileSync(`tests/app/fixtures/${name}`), xmp], name, { type })
  const [before, after] = [await latin1(picked), await latin1(await withoutPosition(picked))]
  for (const text of position) expect([before.includes(text), after.includes(text)]).toEqual([true, false])
  for (const text of others) expect(after).toContain(text)
  const isBlank = (letter: string) => letter === '\0' || letter === ' '
  expect(after).toHaveLength(before.length)
  expect([...after].every((letter, at) => letter === before[at] || isBlank(letter))).toBe(true)
})

test.each(['image/jpeg', 'video/mp4', 'text/plain'])('a damaged %s passes as it is', async type => {
  const file = new File(['Exif\0\0MM\0*\xff\xff moov'], 'a', { type })
  expect(await withoutPosition(file)).toBe(file)
})

test('a photo without a position, whose record names a wrong place for it, stays as it is', async () => {
  const photo = readFileSync('tests/app/fixtures/photo.jpg')
  // 0x8825 is the Exif tag that points to the GPS record. An entry holds the tag, the type and the
  // count in its first 8 bytes, so the offset written over here starts at byte 8.
  const pointer = photo.indexOf(Buffer.from([0x88, 0x25]))
  photo.writeUInt32BE(0, pointer + 8)
  const file = new File([photo, new Uint8Array(1_000_000).fill(1)], 'photo.jpg', { type: 'image/jpeg' })
  expect(await withoutPosition(file)).toBe(file)
})
