import { expect, test, vi } from 'vitest'
import { stores } from '../../../sandbox/areas/local/stores'
import { shops } from '../../../sandbox/areas/mall/shops'
import { profileOf } from '../../../sandbox/areas/merchant/profiles'
import { pause, restartApp, settle } from '../../support/app'
import { holdUploads, photos } from '../../support/pictures'
import { loseReply, nextCall } from '../../support/presets'
import { fillIn, labelled, openInOnlineShop, openInStore } from './support'

const page = 'storeManagement/storeInfo'
type App = Awaited<ReturnType<typeof openInStore>>

async function confirm({ tap }: App, button: '编辑' | '保存') {
  await pause()
  await tap(button)
  await tap('确定修改')
}
async function edit(opening: Promise<App>) {
  const app = await opening
  await confirm(app, '编辑')
  await app.see('保存')
  return app
}

test('settings that did not load cannot be edited', async () => {
  const { see, gone } = await openInOnlineShop(page, { prepare: () => nextCall('shop/shopId', { does: 'http500' }) })
  await see('没有加载出来')
  await gone('编辑')
})

test('what is being edited outlasts the end of the app; what has been saved is no edit any more', async () => {
  await edit(openInOnlineShop(page))
  await fillIn('店铺产品', '白茶')
  await settle()
  const app = await restartApp()
  await app.see('保存')
  expect(labelled('店铺产品').value).toBe('白茶')

  await confirm(app, '保存')
  await app.see('编辑')
  await settle()
  profileOf(shops.get(2)!).products = '红茶' // by a colleague
  await restartApp()
  await vi.waitFor(() => expect(labelled('店铺产品').value).toBe('红茶'))
})

test('the settings go out, then the name, then one reload; a refused name stays in its field', async () => {
  const app = await edit(openInOnlineShop(page))
  await fillIn('店铺名称', '小满农场')
  await fillIn('店铺产品', '白茶')
  await confirm(app, '保存')
  await app.see('该店铺名称已被使用')
  await settle()
  const calls = app.sent.map(({ action }) => action).filter(action => action.startsWith('shop/'))
  expect(calls).toEqual(['shop/shopId', 'shop/shopId', 'shop/shopUpdate', 'shop/updateShopName', 'shop/shopId'])
  expect(app.sentTo('shop/shopUpdate')).toMatchObject([
    { dtl_industry: '白茶', dtl_opentime: '', dtl_headimage: { 0: 'pic/teapot.png' }, shop_type: 1 },
  ])
  expect(labelled('店铺名称').value).toBe('小满农场')

  await confirm(app, '编辑')
  await fillIn('店铺名称', '阿岚茶庄')
  await confirm(app, '保存')
  await vi.waitFor(() => expect(shops.get(2)!.name).toBe('阿岚茶庄'))
  await app.gone('该店铺名称已被使用')
})

test('edit mode lasts until the settings are saved; a store sends its hours and its new point', async () => {
  const app = await edit(openInStore(page))
  await app.tap('结束营业时间') // a look at the hours, which end later than others may choose
  await app.tap('确认')
  app.answers.choosePlace = { address: '复兴路9号', latitude: 25.7, longitude: 100.15 }
  await app.tap('店铺位置')
  await app.see('复兴路9号')
  nextCall('shop/shopUpdate', { does: 'code', msg: '请稍后再试' })
  await confirm(app, '保存')
  await app.see('请稍后再试')
  await confirm(app, '保存')
  await app.see('编辑')
  expect(app.sentTo('shop/shopUpdate')[1]).toMatchObject({
    dtl_address: '复兴路9号',
    shop_lat: 25.7,
    shop_lan: 100.15,
    dtl_opentime: '08:30 - 22:00',
  })
  expect(app.sentTo('shop/updateShopName')).toEqual([])
})

test('a refused icon gives way to the old one, and a save waits for an icon on its way', async () => {
  const app = await edit(openInOnlineShop(page))
  app.answers.choose = photos('icon')
  nextCall('ali_yun_img_upload/upload', { does: 'code', msg: '图片违规' })
  await app.tap('店铺图标')
  await app.tap('拍照')
  await app.see('图片违规')
  expect(labelled('更换店铺图标').querySelector('img')!.src).toContain('teapot')

  const uploadOf = holdUploads()
  await app.tap('店铺图标')
  await app.tap('从本地相册选择')
  const upload = await uploadOf('icon')
  expect(upload.files).toEqual({ 'file[0]': 'icon.png' })
  await confirm(app, '保存')
  upload.pass()
  await app.see('编辑')
  expect(shops.get(2)!.picture).toMatch(/^uploads\//)
})

test('a save keeps what an assistant has changed meanwhile, and what was set back after a lost answer', async () => {
  const app = await edit(openInStore(page))
  const profile = profileOf(shops.get(7)!)
  const { contact } = profile
  stores.get(7)!.hours = ['10:00', '20:00']
  await fillIn('联系人', '小满')
  loseReply('shop/shopUpdate')
  await confirm(app, '保存')
  await app.see('网络异常，请检查网络')
  await vi.waitFor(() => expect(profile.contact).toBe('小满'))
  await fillIn('联系人', contact)
  await confirm(app, '保存')
  await app.see('编辑')
  expect(profile.contact).toBe(contact)
  expect(stores.get(7)!.hours).toEqual(['10:00', '20:00'])
})
