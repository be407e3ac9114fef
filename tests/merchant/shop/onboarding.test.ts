import { expect, test, vi } from 'vitest'
import { isIdNumber } from '@/areas/merchant/onboarding/idNumber'
import { applications } from '../../../sandbox/areas/merchant/onboarding/applications'
import { log } from '../../../sandbox/core/log'
import { runAction } from '../../../sandbox/core/panel/areas'
import { isAt } from '../../support/address'
import { openApp, pause } from '../../support/app'
import { photos } from '../../support/pictures'
import { loseReply, nextCall } from '../../support/presets'
import { declineSecondTry, field } from '../../support/steps'
import { business } from './support'

type App = Awaited<ReturnType<typeof openApp>>
const idNumber = '53000019950203001x'
const isOn = (step: string) => vi.waitFor(() => expect(location.hash).toContain(`creatShop/${step}?`))
const review = (id: number, label: string, remark = '') =>
  runAction({ '/': JSON.stringify(['Shop applications', id, label]), remark })

async function upload(app: App, slot: string, source: string) {
  const before = app.sentTo('ali_yun_img_upload/upload').length
  app.answers.choose = photos(slot)
  await app.press(slot)
  await app.tap(source)
  await vi.waitFor(() => expect(app.sentTo('ali_yun_img_upload/upload')).toHaveLength(before + 1))
  await app.gone('上传中')
}
async function proceed(app: App, result?: string) {
  await pause()
  await app.tap('下一步')
  if (result) await app.see(result)
}

/** Opens the failed application of a store at one step. */
const openFailed = (step: string, prepare?: () => unknown) =>
  openApp(`${business}/creatShop/${step}?type=2&shopId=9002`, { as: '13800000005', prepare })

async function fillShop(app: App) {
  const { tap, type, answers } = app
  answers.choosePlace = { address: '人民路1号', latitude: 25.69, longitude: 100.16 }
  await type('输入店主姓名', '白露')
  await type('请输入店主手机号', '13800000006')
  await type('请输入和门面招牌一致的名称', '小白烘焙')
  await tap('选择店铺地址')
  await app.press(/天津市$/)
  await app.press(/天津市$/)
  await app.press(/河东区$/)
  await tap('确定')
  await tap('选择店铺详细地址')
  await proceed(app, '请上传门店头像')
  await upload(app, '上传店铺头像', '从相册选择')
  await upload(app, '上传店铺照片', '拍照上传')
  await type('请输入联系人姓名', '周小满')
  await type('请输入联系人电话', '13800000003')
  await proceed(app)
  await isOn('step2')
}
async function fillLicences(app: App) {
  await isOn('step3')
  await proceed(app, '请上传营业执照')
  await upload(app, '上传营业执照', '拍摄')
  await upload(app, '上传经营许可证', '从相册选择')
}

test.each([
  [idNumber, true],
  ['110101180002310011', true],
  ['53000019950203001', false],
  ['030000199502030011', false],
  ['530000219502030011', false],
  ['530000199513030011', false],
  ['530000199502000011', false],
  ['530000199502320011', false],
])('the ID number %s passes: %s', (text, passes) => expect(isIdNumber(text)).toBe(passes))

test('a newcomer applies, is refused, corrects the application and gets a shop', async () => {
  const app = await openApp(`${business}/creatShop/index`, { as: '13800000006' })
  const { tap, see, type, back, sentTo, asked } = app
  await tap('立即开店')
  await tap('线下实体店')
  await tap('下一步')
  await tap('我准备好了')
  await see('线下商家认证')
  await fillShop(app)
  expect(sentTo('shop/check')[0]).toMatchObject({
    shop_type: 2,
    shop_category: [1],
    area_ids: [120000, 120100, 120102],
    shop_lat: 25.69,
    shop_lan: 100.16,
  })
  expect(asked.filter(({ kind }) => kind === 'choose').map(({ fields }) => [fields.source, fields.crop])).toEqual([
    ['album', 1],
    ['camera', 744 / 422],
  ])

  await tap('使用已有信息')
  await proceed(app, '没有可用信息，请填写新数据')
  await tap('填写新数据')
  await type('输入你的姓名', '白露')
  await type('证件号和身份证一致', idNumber)
  await upload(app, '上传证件正面照', '相册上传')
  await proceed(app, '请上传证件反面照')
  await upload(app, '上传证件反面照', '相册上传')
  await proceed(app)
  await fillLicences(app)
  nextCall('shop/add', { does: 'code', msg: '系统繁忙' })
  await proceed(app, '系统繁忙')
  await proceed(app, '材料已成功提交')
  // Each "下一步" sends its own step, also after a refused submission.
  expect(sentTo('shop/check').map(({ step }) => Number(step))).toEqual([1, 2, 3, 3])
  expect(JSON.stringify(log())).not.toContain(idNumber)

  const { id } = applications.all.at(-1)!
  review(id, 'Refuse', '店名与招牌不符')
  back()
  await tap('审核失败')
  await see('店名与招牌不符')
  await tap('去修改')
  await see('天津市 天津市 河东区')
  await type('请输入和门面招牌一致的名称', '小白面包房')
  await proceed(app)
  await vi.waitFor(() => expect(field('证件号和身份证一致').value).toBe(idNumber))
  await proceed(app)
  await isOn('step3')
  await proceed(app, '材料已成功提交')
  await tap('完成')
  await see('资料审核中，预计还要1-3个工作日')

  review(id, 'Approve')
  await tap('完成')
  await app.gone(/审核/)
  await tap('小白面包房')
  await see('今日金额')
  await see('小白面包房')
  back()
  await isAt(`${business}/creatShop/index`) // no step is left that could apply again
}, 60_000)

test('a later step asks before a back press drops the earlier ones', async () => {
  const { see, tap, back } = await openApp(`${business}/creatShop/index`, { as: '13800000006' })
  await see('立即开店')
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/business/creatShop/step3', { type: 2, shopId: '', key: 'of step 2' })
  for (const answer of ['继续填写', '离开']) {
    await isOn('step3')
    back()
    await tap(answer)
  }
  await isAt(`${business}/creatShop/index`)
})

test('after a lost answer to the application, the shop list shows it, and the next tap asks before a second one', async () => {
  const app = await openApp(`${business}/creatShop/step1?type=1&shopId=`, { as: '13800000004' })
  await fillShop(app)
  await app.tap('使用已有信息')
  await app.see('杨岚')
  await proceed(app)
  await fillLicences(app)
  expect(app.sentTo('shop/check')[1]).toEqual({ check_key: expect.any(String), step: '2', sp_source: '2', sp_id: '1' })
  loseReply('shop/add')
  await proceed(app, '审核中')
  await app.see('小白烘焙')
  app.back()
  await app.gone('审核中')
  await declineSecondTry('下一步')
  expect(app.sentTo('shop/add')).toHaveLength(1)
}, 30_000)

test('a modification shows no form without its configuration, and can be retried', async () => {
  const { tap, see, gone } = await openFailed('step1', () => nextCall('shop/config', { does: 'code' }))
  await see('没有加载出来')
  await gone('下一步')
  await tap('重新加载')
  await vi.waitFor(() => expect(field('输入店主姓名').value).toBe('陈守义'))
})

test('a shop may not close before it opens', async () => {
  const app = await openFailed('step1', () => (applications.get(9002)!.shop.dtl_opentime_end = '08:29'))
  await proceed(app, '结束营业时间不得早于开始营业时间')
  expect(app.sentTo('shop/check')).toEqual([])
})

test('an upload without an answer is tried again with the step, and holds it back if it fails again', async () => {
  const app = await openFailed('step1')
  const fail = () => nextCall('ali_yun_img_upload/upload', { does: 'http500' })
  fail()
  await upload(app, '上传店铺头像', '拍摄')
  await app.see('点击重试')
  fail()
  await proceed(app, '上传失败')
  await proceed(app)
  await isOn('step2')
  expect(app.sentTo('shop/check')).toMatchObject([{ dtl_headimage: expect.stringContaining('/files/uploads/') }])
})
