import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'
import { allow } from './sandbox.ts'

/** The text of the check-in code on the screen, read from its pixels as another phone's camera would. */
async function readCode({ page }: Awaited<ReturnType<typeof openPhone>>) {
  const side = 300
  const pixels = await page.getByRole('img', { name: '签到二维码' }).evaluate(async (image: HTMLImageElement, side) => {
    await image.decode()
    const context = new OffscreenCanvas(side, side).getContext('2d')!
    context.drawImage(image, 0, 0, side, side)
    return [...context.getImageData(0, 0, side, side).data]
  }, side)
  return jsQR(Uint8ClampedArray.from(pixels), side, side)!.data
}

test('a member signs up with a coupon and a top-up, her form fills itself, and staff check her in', async () => {
  const member = await openPhone('#/pages/spread/enter', { as: '13800002401' })
  const { page, see } = member
  const tapAll = async (...texts: string[]) => {
    for (const text of texts) await member.tap(text)
  }
  const field = (hint: string) => page.locator('.page:not(.under)').getByPlaceholder(hint)

  await tapAll('研习峰会', '筛选', '选择省', '云南省')
  await member.tap(page.getByRole('dialog', { name: '筛选条件' }).getByText('筛选', { exact: true }))
  await expect.poll(() => page.getByRole('article').count()).toBe(3)
  await tapAll('活动名称')
  await field('活动名称').fill('峰会')
  await tapAll('搜索', '澄岫年度创业峰会')
  await see('报名费用：')
  await tapAll('立即报名', '立即使用')
  await field('请输入真实姓名').fill('杨一帆')
  await field('请输入手机号').fill('13912345678')
  await field('用于购买活动保险').fill('53290119900101001X')
  await tapAll('请选择省市区', '云南省', '曲靖市', '沾益区', '确定', '请勾选', '立即报名')
  await see('报名信息确认')
  await tapAll('确定', '能量余额', '去充值', '确定充值', '去支付', 'Paid', '确定', '立即报名')
  await see('报名信息确认')
  await tapAll('确定', '去支付')
  await see('请输入支付密码')
  await page.keyboard.type('111111')
  await see('恭喜杨一帆')

  await page.evaluate(() => (location.hash = '#/pages/report/report?id=12&count=5&cid='))
  await field('请输入真实姓名').fill('杨一帆')
  await field('请输入真实姓名').blur()
  await see('云南省 曲靖市 沾益区')
  await tapAll('请勾选', '立即报名')
  await see('报名信息确认')
  await tapAll('确定', '微信付款', '去支付', 'Paid', '报名记录', '签到二维码')
  const code = await readCode(member)

  await allow('CAMERA', 'READ_EXTERNAL_STORAGE')
  const staff = await openPhone('#/pages/report/signResult?s=1&t=', { as: '13800000003' })
  for (const verdict of ['签到成功', '已签到，请勿重复签到']) {
    await staff.tap('继续扫码')
    await staff.page.getByPlaceholder("The code's text").fill(code)
    await staff.tap('This text')
    await staff.see('139****5678')
    await staff.tap('确认签到')
    await staff.see(verdict)
  }
})
