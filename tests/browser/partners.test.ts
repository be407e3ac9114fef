import { buffer } from 'node:stream/consumers'
import type { Locator } from 'playwright-core'
import { PDFDocument } from 'pdf-lib'
import { expect, test } from 'vitest'
import { makePhoto } from '../support/photos.mjs'
import { boxOf, drag, openPhone, scroller } from './phone.ts'
import { allow, onPanel } from './sandbox.ts'

async function open(hash: string, as: string) {
  const phone = await openPhone(hash, { as })
  const { page, tap } = phone
  const top = page.locator('.page:not(.under)').last()
  async function tapAll(...targets: (string | Locator)[]) {
    for (const target of targets) await tap(target)
  }
  /** The PDF that the last of these taps opens. */
  async function pdfAfter(...targets: string[]) {
    const [download] = await Promise.all([page.waitForEvent('download'), tapAll(...targets)])
    return PDFDocument.load(await buffer(await download.createReadStream()))
  }
  return { ...phone, top, tapAll, pdfAfter }
}

/** The box around a picture's dark pixels, in parts of its width and height; empty if it has none. */
const inkBox = (picture: Locator) =>
  picture.evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const context = new OffscreenCanvas(width, height).getContext('2d')!
    context.drawImage(image, 0, 0)
    const { data } = context.getImageData(0, 0, width, height)
    let [left, top, right, bottom] = [width, height, -1, -1]
    for (let at = 0; at < width * height; at++) {
      if (data[at * 4]! > 100) continue
      const [x, y] = [at % width, Math.floor(at / width)]
      ;[left, top, right, bottom] = [Math.min(left, x), Math.min(top, y), Math.max(right, x), Math.max(bottom, y)]
    }
    return right < 0 ? [] : [left / width, top / height, right / width, bottom / height]
  })

test('a partner is applied for and paid by transfer, signs by name and by hand, and uses a voucher', async () => {
  await allow('READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE', 'CAMERA')
  const filer = await open('#/pages/tools/partner/list', '13800000001')
  const photo = await makePhoto(filer.page, [300, 400])
  async function upload(button: string) {
    const [chooser] = await Promise.all([filer.page.waitForEvent('filechooser'), filer.tapAll(button, '从相册选择')])
    await chooser.setFiles(photo)
    await filer.top.locator('img[src*="/uploads/"]').waitFor()
  }
  await filer.tapAll('发起申请', '创业三大训')
  await filer.top.getByPlaceholder('请输入澄岫视界账号').fill('13800000002')
  await filer.top.getByPlaceholder('请输入服务助教账号').fill('13800000003')
  await filer.tapAll('立即支付', '确定', '线下支付', '立即支付')
  await upload('点击上传转账截图')
  await filer.tap('确定')
  await filer.see('线下转账审核中')
  const id = Number(/id=(\d+)/.exec(filer.page.url())![1])
  await onPanel('Partner transfers', id, 'Refuse', { reason: '金额不符' })
  await filer.page.reload()
  await filer.see('审核失败：金额不符')
  await upload('重新上传')
  await filer.tap('确认')
  await filer.see('线下转账审核中')
  await onPanel('Partner transfers', id, 'Pass')
  await filer.page.reload()
  await filer.tapAll('分享', '澄岫好友', '林间小鹿', '发送')
  await filer.see('已发送')

  const partner = await open('?phone=2#/pages/chat/chat/chat?username=users_1', '13800000002')
  const { page, top, tapAll } = partner
  for (const [name, verdict] of [
    ['林小鹿', 'Refuse'],
    ['林鹿鸣', 'Pass'],
  ] as const) {
    await tapAll('业务合伙人协议', top.getByRole('checkbox'), '签署', '继续')
    await top.getByPlaceholder('请输入姓名').fill(name)
    expect((await partner.pdfAfter('提交', '确认')).getAuthor()).toBe(name)
    await page.waitForURL(/chat\/chat/)
    await onPanel('Contract signatures', `application ${id}`, verdict)
  }

  // By hand, with the largest font: a stroke down the pad's right edge is a line along the picture's top.
  await page.evaluate(() => {
    localStorage['phone2.fontPercent'] = 130
    location.hash = '#/pages/tools/contract/signList?id=33&key=k7Qm2xVd'
  })
  await partner.see('下一步')
  await page.reload()
  for (const field of ['乙方签名', '抄写承诺', '签署日期']) {
    await tapAll(top.getByLabel(field))
    await partner.see('清除')
    const { x, y, width, height } = await boxOf(top.locator('canvas'))
    await drag(page, [x + width * 0.8, y + height * 0.4], [x + width * 0.8, y + height * 0.1])
    await drag(page, [x + width * 0.8, y + height * 0.1], [x + width * 0.5, y + height * 0.1])
    expect(await scroller(page).evaluate(({ scrollTop }) => scrollTop)).toBe(0)
    await tapAll('确认', '确定')
    const box = await inkBox(top.getByLabel(field).getByRole('img'))
    expect(box).toEqual([0.1, 0.2, 0.4, 0.5].map(part => expect.closeTo(part, 1.5)))
  }
  expect((await partner.pdfAfter('下一步')).getPageCount()).toBe(4)
  await page.waitForURL(/tabBar\/index/)

  const staff = await open('#/pages/report/signResult?s=1&t=', '13800000003')
  await staff.tapAll('继续扫码', `Voucher 创业启航沙龙 of application ${id}`, '确定')
  await staff.see('核销成功')
  await filer.page.goto(filer.page.url().replace(/#.*/, `#/pages/tools/partner/qrcode?id=${id}`))
  await filer.see('已使用')
  expect(await inkBox(filer.top.getByAltText('创业启航沙龙二维码'))).toEqual([])
  expect(await inkBox(filer.top.getByAltText('门店经营实战营二维码'))).not.toEqual([])
})
