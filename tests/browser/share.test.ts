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
