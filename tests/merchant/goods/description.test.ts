/*
 * Tests the editor of a goods description in its two variants, for the online shop and for the
 * store. The editor hands its result over as a `gd_content` event, so `openEditor` listens for
 * that event and the tests judge its payload. Uploads are held where a save has to meet one that
 * is unfinished.
 */
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { isAt } from '../../support/address'
import { pause } from '../../support/app'
import { holdUploads, photos } from '../../support/pictures'
import { openInOnlineShop } from '../shop/support'

async function openEditor(page: string, addGoodsInfo = '') {
  const app = await openInOnlineShop(page, { stored: { addGoodsInfo } })
  const area = await screen.findByRole('textbox')
  const heard = vi.fn()
  ;(await import('@/kit/events')).listen('gd_content', heard)
  // Retries until the event has come, then gives its payload. A second event fails the check, so
  // `result` also proves that the text was handed over only once.
  const result = () => vi.waitFor(() => (expect(heard).toHaveBeenCalledOnce(), heard.mock.calls[0]![0]))
  return { ...app, area, result }
}
const online = 'manageGoods/goodsInfo'

// Cleaning and the cursor need a real DOM: the browser test has them.
test('a stored text that nobody touched goes back as it came', async () => {
  // The capital P is the probe: HTML read back from the DOM would have a small one, so equality
  // shows that the stored text itself was returned.
  const html = '<P>好茶</P><video src="/a.mp4"></video>'
  const { tap, result } = await openEditor(online, html)
  await tap('保存')
  expect(await result()).toBe(html)
})

test('a video stays when the text around it is changed', async () => {
  const video = '<video controls="" src="/a.mp4"></video>'
  const { area, tap, result } = await openEditor(online, `<p>好茶</p><p>${video}</p>`)
  area.prepend('新茶')
  await tap('保存')
  expect(await result()).toContain(video)
  expect(await result()).toContain('新茶')
})

test('a resized picture carries its width as an attribute', async () => {
  const { area, tap, result } = await openEditor(online, '<p><img src="/a.png" width="640" height="640"></p>')
  // Imitates a resize, which leaves its size in the style. The width is rounded from 180.4 to 180,
  // and style and height are dropped.
  area.querySelector('img')!.style.cssText = 'width: 180.4px; height: auto'
  await tap('保存')
  expect(await result()).toContain('<img src="/a.png" width="180">')
})

test('without its only picture the description is the empty text', async () => {
  const { area, tap, see, result } = await openEditor(online, '<p><img src="/a.png"></p>')
  area.querySelector('img')!.click()
  await tap('删除图片')
  await see('开始输入...')
  await tap('保存')
  expect(await result()).toBe('')
})

test('the store variant waits for its picture, and hands over its key with the text', async () => {
  // The query holds text that is not valid JSON, and the editor has to open all the same.
  const app = await openEditor('goodsManage/goodsInfo?gd_content={broken')
  const upload = holdUploads()
  app.answers.choose = photos('leaf')
  await app.tap('选择图片')
  const held = await upload('leaf')
  expect(held.files).toEqual({ 'file[0]': 'leaf.png' })
  // Confirmed while the upload is held; the result can come only after `pass`, since it contains
  // the picture's key and address.
  await app.tap('确定')
  held.pass()
  expect(await app.result()).toEqual({
    img_key: [expect.any(String)],
    html: expect.stringMatching(/<img src="http[^"]+" alt="图片1">/),
  })
})

test('a picture whose upload fails during the save keeps the page open; the next save goes without it', async () => {
  const app = await openEditor(online, '<p>好茶</p>')
  const upload = holdUploads()
  app.answers.choose = photos('leaf')
  await app.tap('插入图片')
  await app.tap('拍摄')
  const held = await upload('leaf')
  // This save meets the failing upload and must send nothing. As `result` accepts a single event,
  // an early one would break the last check.
  await app.tap('保存')
  held.fail()
  await app.see('网络异常，请检查网络')
  await pause()
  await isAt(`business/${online}`)
  await app.tap('保存')
  expect(await app.result()).toBe('<p>好茶</p>')
})
