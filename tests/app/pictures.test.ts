/*
 * Tests the picture field of a form, from picking photos through their upload to `finish`, which
 * hands over the stored pictures. Uploads are held back until a test lets one pass or fail by its
 * photo's name, so a test decides in which order they end. The tiles' states show how far each
 * picture has come.
 */
import { expect, test, vi } from 'vitest'
import type { PictureOptions } from '@/common/pictures/field'
import { openApp, shopper } from '../support/app'
import { holdUploads, photos } from '../support/pictures'
import { refuseOnce } from '../support/presets'

async function openField(options: Partial<PictureOptions> = {}) {
  const app = await openApp('#/pages/default-page/default', { as: shopper })
  await app.see('待开发')
  const { usePictures } = await import('@/common/pictures/field')
  const pictures = usePictures({ max: 3, ...options })
  const states = (...expected: string[]) =>
    vi.waitFor(() => expect(pictures.tiles.map(tile => tile.state)).toEqual(expected))
  return { ...app, pictures, states, uploadOf: holdUploads() }
}

// The field takes three pictures at most, so the fourth photo, "dog", isn't sent. A batch goes out
// as one request with numbered fields.
test.each([
  ['host', ['owl'], { file: 'owl.png' }],
  ['hostBatch', ['owl'], { 'file[0]': 'owl.png' }],
  ['hostBatch', ['owl', 'fox', 'cat', 'dog'], { 'file[0]': 'owl.png', 'file[1]': 'fox.png', 'file[2]': 'cat.png' }],
] as const)('to "%s", the photos %j go out as %j', async (to, names, files) => {
  const { pictures, uploadOf } = await openField({ to })
  pictures.addFiles(photos(...names))
  expect((await uploadOf('owl')).files).toEqual(files)
})

test('finish waits for running uploads and returns them in the order of the tiles', async () => {
  const { pictures, uploadOf, states } = await openField()
  pictures.addFiles(photos('owl', 'fox'))
  // Called while both uploads are still held. "fox" ends first, yet the result must follow the
  // tiles.
  const finished = pictures.finish()
  ;(await uploadOf('fox')).pass()
  await states('uploading', 'stored')
  ;(await uploadOf('owl')).pass()
  expect(await finished).toEqual(pictures.tiles.map(tile => tile.stored))
})

test('one file that the host does not take keeps the others of its batch out only once', async () => {
  const { pictures, uploadOf, states } = await openField({ to: 'hostBatch' })
  // The content "?" is no picture, so the host turns down the whole batch and both tiles fail.
  pictures.addFiles([...photos('owl'), Object.assign(new File(['?'], 'fox.png'), { path: 'blob:fox' })])
  ;(await uploadOf('owl')).pass()
  await states('failed', 'failed')
  void pictures.finish()
  // `finish` now sends the two one by one, so "owl" gets stored and only "fox" fails again.
  for (const name of ['owl', 'fox']) (await uploadOf(name)).pass()
  await states('stored', 'failed')
})

test('an upload that fails while finish waits stops it; the next finish tries that picture again', async () => {
  const { pictures, uploadOf, see } = await openField()
  pictures.addFiles(photos('owl', 'fox'))
  const finished = pictures.finish()
  ;(await uploadOf('owl')).fail()
  await expect(finished).rejects.toThrow('refused')
  await see('上传失败')
  ;(await uploadOf('fox')).pass()
  // "fox" is stored by now, so this call has only "owl" left to send.
  const second = pictures.finish()
  ;(await uploadOf('owl')).pass()
  expect(await second).toHaveLength(2)
})

// `sent` is what `finish` returns; undefined means that it must reject.
test.each([
  ['is left out of the form', {}, []],
  ['stops a form that needs all', { needsAll: true }, undefined],
])('a picture that the host refuses is told when it is picked and %s', async (_, options, sent) => {
  const { pictures, uploadOf, see, gone, states } = await openField(options)
  const refuse = async () => {
    refuseOnce('ali_yun_img_upload/upload', '图片过大')
    ;(await uploadOf('owl')).pass()
    await see('图片过大')
  }
  pictures.addFiles(photos('owl'))
  await refuse()
  await states('failed')
  const finished = pictures.finish()
  if (sent) expect(await finished).toEqual(sent)
  else await Promise.all([refuse(), expect(finished).rejects.toThrow('refused')])
  await gone('上传失败')
})

test('a late failure of the previous submit does not stop the next one', async () => {
  const { pictures, uploadOf, states } = await openField({ to: 'store', when: 'submit' })
  // A picture that is already stored. It isn't uploaded, and it keeps its path and its first place
  // in the result.
  pictures.reset(['pic/cat.png'])
  pictures.addFiles(photos('owl', 'fox'))
  await states('stored', 'local', 'local')
  const first = pictures.finish()
  const slow = await uploadOf('fox')
  ;(await uploadOf('owl')).fail()
  await expect(first).rejects.toThrow('refused')

  const second = pictures.finish()
  // This upload belongs to the first submit and fails only once the second has begun, which must
  // send "fox" anew and not take over the old failure.
  slow.fail()
  for (const name of ['owl', 'fox']) (await uploadOf(name)).pass()
  const inStore = expect.stringMatching(/^uploads\/front\/image\//)
  expect((await second).map(({ path }) => path)).toEqual(['pic/cat.png', inStore, inStore])
})
