import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { reports } from '../../sandbox/areas/tools/reports/reports'
import { isAt } from '../support/address'
import { openApp, pause, restartApp, settle, shopper, toasts } from '../support/app'
import { holdReply } from '../support/holdReply'
import { photos } from '../support/pictures'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { declineSecondTry, rowOf } from '../support/steps'

const open = (page: string, prepare?: () => unknown) =>
  openApp(`#/pages/tools/report/${page}`, { as: shopper, prepare })
type App = Awaited<ReturnType<typeof open>>
const planArea = () => screen.getByRole('textbox', { name: '请输入合作方案' })

async function chooseDali({ tap, see }: App) {
  for (const text of ['请选择申报区域', '云南省', '大理白族自治州']) await tap(text)
  await see('漾濞彝族自治县') // the first district, 大理市, is chosen by itself
  await tap('确定')
}
async function fillIn(app: App) {
  await chooseDali(app)
  await app.see('该区域存在区域店铺')
  await app.tap('确定')
  await app.type('请输入店铺名称', '南门茶行')
  await app.type('请输入合作价', '99.5')
  planArea().innerHTML = '<p>首批两百份</p>'
  await app.type('请输入上报人姓名', '小满')
  await app.type('请输入联系电话', '13800000001')
}

describe('the form', () => {
  test('names its faults in order, only warns of an occupied district, and gives way to the list', async () => {
    const app = await open('add')
    const { tap, see, type, sentTo } = app
    const steps: [fault: string, mend: () => unknown][] = [
      ['请选择申报区域', () => chooseDali(app).then(() => see('该区域存在区域店铺').then(() => tap('确定')))],
      ['请输入店铺名称', () => type('请输入店铺名称', ' 南门茶行')],
      ['请输入合作价', () => type('请输入合作价', '99.5')],
      ['请输入合作方案', () => (planArea().innerHTML = '<p>首批两百份</p>')],
      ['请输入上报人', () => type('请输入上报人姓名', '小满')],
      ['请输入联系电话', () => type('请输入联系电话', '23800000001')],
      ['请输入正确的联系电话', () => type('请输入联系电话', '13800000001')],
    ]
    for (const [fault, mend] of steps) {
      await tap('提交')
      await vi.waitFor(() => expect(toasts()).toEqual([fault]))
      await mend()
    }
    await tap('提交')
    await see('申报成功')
    expect(sentTo('area_up/unitStore')).toEqual([
      {
        province_id: '530000',
        city_id: '532900',
        district_id: '532901',
        goods_id: '1',
        name: ' 南门茶行',
        contract_price: '99.5',
        contract_plan: '<p>首批两百份</p>',
        report_name: '小满',
        tel: '13800000001',
        attachment: '',
      },
    ])
    await tap('确定')
    await isAt('#/pages/tools/report/reportList')
    ;(await rowOf(/南门茶行/)).getByText('审核中')
  })

  test('files one report for slow taps, and after a lost answer shows the list over what was typed', async () => {
    const app = await open('add')
    await fillIn(app)
    refuseOnce('area_up/unitStore', '暂停申报')
    await app.tap('提交')
    await app.see('暂停申报')
    await pause()

    loseReply('area_up/unitStore')
    const reply = holdReply('area_up/unitStore')
    await app.tap('提交')
    await reply.handled
    await pause()
    await user.click(await app.see('提交'))
    await reply.deliver()
    await app.see('店铺名称：南门茶行')
    app.back()
    await app.see('首批两百份')
    await declineSecondTry('提交')
    expect(reports.filter(({ shop }) => shop === '南门茶行')).toHaveLength(1)
  })

  test('corrects a rejected report whose product is gone only once another is chosen', async () => {
    const { tap, see, sentTo } = await open('reportList')
    const { plan } = reports.get(4)!
    await tap('店铺名称：新华村特产店')
    await see('该产品已停产，请更换产品。')
    await see('云南省-大理白族自治州-鹤庆县')
    expect((await see('以上条款以双方签署的合同为准。')).style.fontSize).toBe('12px')
    await tap('提交')
    await vi.waitFor(() => expect(toasts()).toEqual(['请选择产品']))

    await tap('产品')
    await tap('手工鲜花饼')
    await tap('提交')
    await see('申报成功')
    expect(sentTo('area_up/unitUpdate')).toMatchObject([{ id: '4', goods_id: '3', contract_plan: plan }])
    await tap('确定')
    await vi.waitFor(async () => (await rowOf('店铺名称：新华村特产店')).getByText('审核中'))
  })

  test.each(['area_up/goodsIndex', 'area_up/unitShow'])('is not shown before %s has answered', async action => {
    const { tap, see, gone } = await open('add?id=3', () => loseReply(action))
    await see('重新加载')
    await gone('提交')
    await tap('重新加载')
    await see('合作价低于区域指导价，请调整后重新提交。')
  })

  test('keeps its plan while the phone ends the app, also what the toolbar did, but not for the next report', async () => {
    const { press, see } = await open('add')
    await see('请输入合作方案')
    planArea().innerHTML = '<p>首批两百份</p>'
    await press('分割线')
    await settle()
    const restarted = await restartApp()
    await restarted.see('首批两百份')
    expect(planArea().querySelector('hr')).not.toBeNull()
    restarted.back()
    await restarted.tap('离开')
    await restarted.gone('首批两百份')

    const { openPage } = await import('@/kit/pages')
    await openPage('pages/tools/report/add', {})
    await restarted.see('请输入合作方案')
    expect(planArea().textContent).toBe('')
  })

  test('inserts a picture only if the upload brought its path', async () => {
    const { press, tap, see, answers } = await open('add')
    answers.choose = photos('shop')
    nextCall('ali_yun_img_upload/upload', { code: 200, msg: 'success' })
    await press('插入图片')
    await tap('从相册选择')
    await see('上传失败')
    expect(planArea().querySelector('img')).toBeNull()

    await press('插入图片')
    await tap('从相册选择')
    const picture = await vi.waitFor(() => screen.getByAltText('图像'))
    expect([picture.getAttribute('src'), picture.getAttribute('width')]).toEqual([
      expect.stringMatching(/files\/.+/),
      '100%',
    ])
  })
})

test('the detail keeps the sizes of a plan', async () => {
  const { tap, see } = await open('reportList')
  await tap('店铺名称：阿岚茶室（古城店）')
  await see('云南省-大理白族自治州-大理市')
  expect((await see('以上条款以双方签署的合同为准。')).style.fontSize).toBe('12px')
})

test("the list's filter applies only with 确定, and never sends a city under another province", async () => {
  const { tap, press, see, gone, sentTo, asked } = await open('index')
  for (const text of ['筛选', '省', '云南省', '筛选']) await tap(text)
  await gone('重置')
  await tap('筛选')
  await gone('云南省')

  for (const text of ['省', '云南省', '市', '昆明市']) await tap(text)
  await press('云南省')
  const cities = holdReply('cart/getAreaDatas')
  await tap('四川省')
  await cities.handled
  await press('请选择')
  await tap('高山土蜂蜜')
  await tap('确定')
  await see('店铺名称：武侯优选生活馆')
  await cities.deliver()
  const none = { page: '1', province_id: '', city_id: '', district_id: '', goods_id: '' }
  expect(sentTo('area_up/index')).toEqual([none, { ...none, province_id: '510000', goods_id: '2' }])

  await user.click((await rowOf('店铺名称：武侯优选生活馆')).getByText('联系TA'))
  await vi.waitFor(() => expect(asked.at(-1)).toEqual({ kind: 'call', fields: { number: '13800000003' } }))

  for (const text of ['筛选', '重置']) await tap(text)
  await settle()
  expect(sentTo('area_up/index')).toHaveLength(2)
  await tap('确定')
  await vi.waitFor(() => expect(sentTo('area_up/index')[2]).toEqual(none))
})
