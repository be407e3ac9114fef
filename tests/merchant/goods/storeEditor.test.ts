import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { blankDraft, isMemberPriceTooHigh } from '@/areas/merchant/goods/storeEditor/draft'
import { services } from '../../../sandbox/areas/local/services'
import { goods } from '../../../sandbox/areas/mall/goods'
import { approveGoods } from '../../../sandbox/areas/merchant/goods/review'
import { pause, restartApp, settle } from '../../support/app'
import { holdUploads, photos } from '../../support/pictures'
import { declineSecondTry } from '../../support/steps'
import { inOnlineShop, inStore, nextShopCall } from '../backOffice'
import { fillIn, labelled } from '../shop/support'
import { addPictures, chooseCategory, isOn, pickPhoto, submit } from './storeEditorSteps'

const editService = 'goodsManage/publishGoods?title=编辑&g_id=9001'

test('a service is published with its details and rules, and buyers read them once it is approved', async () => {
  const app = await inStore('goodsManage/publishGoods')
  const { tap, type, see } = app
  await type('请输入商品名称', '雪山茶会')
  await addPictures(app)
  await chooseCategory(app, '茶饮咖啡', '茶舍')

  await tap('关键词')
  await type('请输入', '茶会')
  await tap('添加')
  await tap('完成')
  await tap('备注')
  await type('请输入备注', '50% & 免费续水')
  await tap('完成')

  await tap('详情')
  await tap('添加')
  await tap('详情名称')
  await isOn('infoDetail')
  await type('请输入名称', '茶点')
  await tap('添加')
  await fillIn('明细名称', '鲜花饼')
  await type('请输入数量及单位', '4块')
  await type('请输入', '32')
  await tap('保存')
  await see('32元')
  await tap('保存')

  await tap('使用规则')
  await tap('添加')
  await type('输入标题', '预约')
  await type('输入内容', '提前一天')
  await tap('保存')
  await type('请输入价格', '99')
  await type('请输入数量', '20')
  await type('0', '88.8')
  await submit(app)
  await see('添加成功')

  expect(app.sentTo('store_goods/goodsAdd')).toMatchObject([
    { shop_id: '7', category_id: 201, sg_status: 1, sg_virtual_sales: 1, sg_description: '', sg_keywords: '茶会 ' },
  ])
  expect(localStorage.getItem('service_detail')).toBeNull()
  const crops = app.askedFor('choose').map(fields => fields.crop)
  expect(crops).toEqual([1, 702 / 400])

  await isOn('index')
  const published = services.all.at(-1)!
  approveGoods(published)
  const { openAddress } = await import('@/kit/pages')
  openAddress(`/pages/around/goodsInfo?id=${published.id}`)
  for (const text of ['鲜花饼', '预约：提前一天']) await see(text)
  expect(published).toMatchObject({ remark: '50% & 免费续水', skus: [{ fullPrice: 9900, price: 8880, stock: 20 }] })
})

test('what a sub-page hands back reaches the editor that the phone has ended below it', async () => {
  const app = await inStore(editService)
  await app.type('请输入商品名称', '下午茶')
  await app.tap('备注')
  await app.see('完成')
  const restarted = await restartApp(undefined, { keepsHistory: true })
  await restarted.type('请输入备注', '免费续水')
  await restarted.tap('完成')
  await restarted.see('免费续水')
  expect(screen.getByDisplayValue('下午茶')).toBeTruthy()
})

test('an edit changes what was edited and nothing else, once, however often the button is tapped', async () => {
  const app = await inStore(editService, () => (services.get(9001)!.skus[0]!.price = 999))
  const before = structuredClone(services.get(9001)!)
  await app.see('茶饮二选一茶点')
  await app.see('其他服务')
  await app.tap('商品分类')
  await app.tap('确定')
  await app.see('二楼靠窗的位置看得见苍山，下午三点以后光线最好。可免费续水，茶点可打包。')
  await app.type('请输入商品名称', '下午茶')
  services.get(9001)!.skus[0]!.stock = before.skus[0]!.stock = 3 // sold meanwhile
  await app.tap('保存草稿箱')
  await app.see('修改成功')
  await pause()
  for (const button of screen.queryAllByText(/保存草稿箱|提交审核/)) await user.click(button)
  await isOn('index')

  expect(app.sentTo('store_goods/update')).toMatchObject([{ sg_id: 9001, sg_platform_ratio: '9.99' }])
  expect(services.get(9001)).toMatchObject({ ...before, title: '下午茶', status: 5, category: 99 })
})

test.each([
  ['store_goods/storeDetails', inStore, 9001],
  ['goods/goodsDetails', inOnlineShop, 501],
])('after a failed %s there is no form until a retry brings the goods', async (action, open, id) => {
  const { tap, gone, see } = await open(`goodsManage/addGoods?g_id=${id}`, () => nextShopCall(action, { code: 200 }))
  await see('没有加载出来')
  await gone('提交审核')
  await tap('重新加载')
  await see('2/6')
})

test('the checks come in their order, and a refusal or a lost reply costs nothing that was entered', async () => {
  const app = await inStore('goodsManage/publishGoods')
  await app.see('0/6')
  await app.type('请输入价格', '9.5')
  await app.type('0', '9.9')
  await app.tap('提交审核')
  await app.see('会员价格不能大于原价')
  await app.type('0', '9')
  await app.tap('提交审核')
  await app.see('请上传商品主图')
  await app.press('商品主图')
  await pickPhoto(app, 'main')
  await app.tap('提交审核')
  await app.see('请上传商品轮播图')
  await app.press('添加图片')
  await pickPhoto(app, 'side')
  await chooseCategory(app, '其他服务')
  expect(app.sentTo('store_goods/goodsAdd')).toEqual([])

  await submit(app)
  await app.see('请输入商品名称')
  nextShopCall('store_goods/goodsAdd', { does: 'http502' })
  await submit(app)
  await app.see('网络异常，请检查网络')
  const [first, second] = app.sentTo('store_goods/goodsAdd')
  expect(first).toMatchObject({ category_id: 99, sg_price: '9.5' })
  expect(second).toEqual(first)
  await app.see('2/6')
  await declineSecondTry('提交审核')
  expect(app.sentTo('store_goods/goodsAdd')).toHaveLength(2)
})

test.each([
  ['9.5', '9.9', false, true],
  ['9.99', '10', false, true],
  ['10', '10.00', false, false],
  ['9.5', '', false, false],
  ['', '5', false, false],
  ['面议', '5', false, false],
  ['9.5', '9.9', true, false],
])('price "%s", member price "%s", specs %s: refused is %s', (g_price, g_member_discount, hasSpecs, isRefused) => {
  const draft = { ...blankDraft(), hasSpecs }
  Object.assign(draft.item, { g_price, g_member_discount })
  expect(isMemberPriceTooHigh(draft)).toBe(isRefused)
})

test('the removed picture is the one that goes, and a save waits for an upload on its way', async () => {
  const paths = ['pic/teapot.png', 'pic/herb.png', 'pic/fire.png', 'pic/key.png']
  const app = await inStore(editService, () => (services.get(9001)!.pictures = paths))
  await app.see('4/6')
  await user.click(screen.getAllByLabelText('删除图片')[1]!)
  await app.see('3/6')

  const uploadOf = holdUploads()
  app.answers.choose = photos('new')
  await app.press('添加图片')
  await app.tap('拍照')
  const upload = await uploadOf('new')
  expect(upload.files).toEqual({ 'file[0]': 'new.png' })
  await app.see('图片上传中')
  await app.tap('提交审核')
  await settle()
  expect(app.sentTo('store_goods/update')).toEqual([])

  upload.pass()
  await app.see('修改成功')
  expect(services.get(9001)!.pictures).toEqual([paths[0], paths[1], paths[3], expect.stringContaining('upload')])
})

test('after a lost answer, a save puts back nothing that was sold since', async () => {
  const app = await inStore(editService)
  await app.type('请输入数量', '30')
  nextShopCall('store_goods/update', { does: 'http502' })
  await submit(app)
  await app.see('网络异常，请检查网络')
  await pause()
  services.get(9001)!.skus[0]!.stock -= 2
  await submit(app)
  await app.see('修改成功')
  expect(services.get(9001)!.skus[0]!.stock).toBe(28)
})

test('a sub-page that hands back nothing leaves its field as it was', async () => {
  const app = await inStore(editService, () => {
    const service = services.get(9001)!
    Object.assign(service, { keywords: '下午茶 ', groups: service.groups.slice(1), rules: service.rules.slice(1, 2) })
  })
  const { keywords, remark, groups, rules } = services.get(9001)!
  const before = structuredClone({ keywords, remark, groups, rules })
  await app.tap('关键词')
  await app.press('删除下午茶')
  await app.tap('完成')
  await app.tap('备注')
  await user.clear(await screen.findByPlaceholderText('请输入备注'))
  await app.tap('完成')
  for (const row of ['详情', '使用规则']) {
    await app.tap(row)
    await app.tap('删除')
    await app.tap('保存')
  }
  await submit(app)
  await app.see('修改成功')
  expect(services.get(9001)).toMatchObject(before)
})

test('an online goods with SKUs comes back from an edit as it was, apart from the edit', async () => {
  const app = await inOnlineShop('goodsManage/addGoods?type=2&g_id=505')
  const before = structuredClone(goods.get(505)!)
  await app.see('编辑商品')
  await app.see('去设置')
  expect(screen.queryByRole('switch', { name: '多规格' })).toBeNull()
  const { publish } = await import('@/kit/events')
  publish('update') // a login is no freight choice

  await app.press('店铺首页展示', 'switch')
  await app.tap('参数')
  await app.see('云南')
  await user.click(screen.getAllByText('删除')[0]!)
  await app.type('品牌', '年份')
  await app.type('请输入', '2026')
  await app.tap('添加')
  await app.tap('保存')
  await app.see(/^年份-2026 生产许可证/)
  await app.tap('客户权益保障')
  await app.press('七天无理由退换', 'switch')
  await app.tap('保存')
  goods.get(505)!.skus[0]!.stock = before.skus[0]!.stock = 3 // sold meanwhile
  await submit(app)
  await app.see('修改成功')

  expect(app.sentTo('goods/update')).toMatchObject([{ g_id: '505', g_price: 108, g_member_discount: 88 }])
  expect(goods.get(505)).toEqual({
    ...before,
    status: 1,
    isOnShopHome: false,
    protections: [2, 3],
    parameters: [...before.parameters.slice(1), { name: '年份', val: '2026' }],
    description: expect.stringContaining('一颗一泡'),
    skus: before.skus.map(sku => expect.objectContaining(sku)),
  })
})

test.each([
  ['addGoods', '请填写商品详情'],
  ['publishGoods', '请上传商品主图'],
])('an empty online goods is refused by %s with %s', async (route, message) => {
  const { tap, see } = await inOnlineShop(`goodsManage/${route}`)
  await tap('提交审核')
  await see(message)
})

test('a price that is no number is not sent, and one is sent as plain digits', async () => {
  const app = await inOnlineShop('goodsManage/addGoods?g_id=501')
  await app.type('请输入价格', '面议')
  await submit(app)
  await app.see('请输入正确的价格')
  await app.type('请输入价格', '￥1,280.50')
  await submit(app)
  await app.see('修改成功')
  expect(app.sentTo('goods/update')).toMatchObject([{ g_price: '1280.50' }])
})

test('hidden prices are not compared, and specs without a SKU send null prices', async () => {
  const app = await inOnlineShop('goodsManage/addGoods?g_id=501')
  await app.type('请输入会员价', '999')
  await app.press('多规格', 'switch')
  await vi.waitFor(() => expect(labelled('价格')).toBeUndefined())
  await submit(app)
  await app.see('请填写价格或设置商品规格')
  expect(app.sentTo('goods/update')).toMatchObject([{ g_price: null, g_member_discount: null, sku: [] }])
})
