import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

test.each([
  ['with its background', false],
  ['also when the background is gone', true],
])('the invitation poster carries a scannable QR code, %s', async (_, gone) => {
  const { page, see, tap } = await openPhone('#/pages/InvitationCode/InvitationCode', { as: '13800000001' })
  await page.getByAltText('我的二维码').first().waitFor()
  if (gone) await page.route('**/files/invitation/**', route => route.abort())
  await page.evaluate(() => {
    const make = URL.createObjectURL
    URL.createObjectURL = blob => ((window as any).made = make(blob))
  })
  await page.mouse.move(195, 300)
  await page.mouse.down()
  await tap('分享')
  await see('保存到手机')
  const code = await page.evaluate(async () => {
    const image = new Image()
    image.src = (window as any).made
    await image.decode()
    const pen = Object.assign(document.createElement('canvas'), { width: 200, height: 200 }).getContext('2d')!
    pen.drawImage(image, -130, -545, 460, 816)
    return [...pen.getImageData(0, 0, 200, 200).data]
  })
  expect(jsQR(new Uint8ClampedArray(code), 200, 200)?.data).toMatch(/\/web\/outside\?code=default--1$/)
})

test('the user’s poster has its texts and a scannable code at the places that its background leaves for them', async () => {
  const { page, tap } = await openPhone('#/pages/tabBar/user', { as: '13800000001' })
  await tap(page.getByLabel('分享', { exact: true }))
  await page.getByAltText('海报').waitFor()
  const areas = await page.getByAltText('海报').evaluate((poster: HTMLImageElement) => {
    const pen = Object.assign(document.createElement('canvas'), { width: 630, height: 780 }).getContext('2d')!
    pen.drawImage(poster, 0, 0, 630, 780)
    const read = (...area: [number, number, number, number]) => [...pen.getImageData(...area).data]
    return { code: read(216, 425, 200, 198), nickname: read(250, 307, 130, 26), hint: read(220, 637, 194, 26) }
  })
  expect(jsQR(new Uint8ClampedArray(areas.code), 200, 198)?.data).toMatch(/code=user_home--1$/)
  expect(Math.min(...areas.nickname)).toBeLessThan(100)
  expect(Math.min(...areas.hint)).toBeLessThan(120)
})
