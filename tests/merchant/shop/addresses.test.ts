import user from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { shopAddresses } from '../../../sandbox/areas/merchant/addresses'
import { startIn } from '../../../sandbox/areas/merchant/shops'
import { isAt } from '../../support/address'
import { pause } from '../../support/app'
import { loseReply, nextCall } from '../../support/presets'
import { declineSecondTry, field } from '../../support/steps'
import { business, openInOnlineShop, openInStore } from './support'

const list = 'storeManagement/address'
const detailHint = '详细地址：如道路、门牌号、小区、楼栋号、单元室等'
type App = Awaited<ReturnType<typeof openInStore>>

async function chooseTianjin({ tap, press }: App) {
  await press('天津市')
  await tap('选择市')
  await press('天津市')
  await tap('选择区域')
  await press('河东区')
}
async function fillNewAddress() {
  const app = await openInStore(list)
  await app.tap('新增')
  await app.type('请输入联系人姓名', '小杨')
  await app.type('请输入手机号', '13900001111')
  await app.type(detailHint, '海河路3号')
  await app.tap('保存')
  await app.see('所在地区不能为空')
  await app.tap('选择地区')
  await app.tap('选择市')
  await app.see('请选择省份')
  await chooseTianjin(app)
  return app
}
/** Opens the warehouse's address, the last row of the list. */
async function openEditor() {
  const app = await openInOnlineShop(list)
  await app.see('茶仓 老杨')
  await app.press('编辑')
  await app.see('删除地址')
  return app
}

test('a new address is saved once, also when the button is tapped again before the page closes', async () => {
  const { tap, see, sentTo } = await fillNewAddress()
  await tap('保存')
  await see('添加成功')
  const button = await see('保存')
  await pause()
  await user.click(button)
  await see('天津市天津市河东区海河路3号')
  expect(sentTo('shop_address/shopAddress')).toMatchObject([
    { shop_id: '7', address: '海河路3号', district: '120102', district_name: '河东区', is_default: '2' },
  ])
})

test('after a lost answer the list shows the new address, and the editor asks before it adds a second one', async () => {
  const { tap, see, back } = await fillNewAddress()
  loseReply('shop_address/shopAddress')
  await tap('保存')
  await see('网络异常，请检查网络')
  await declineSecondTry('保存')
  back()
  await tap('离开')
  await see('天津市天津市河东区海河路3号')
  expect(shopAddresses.filter(row => row.shop_id === 7)).toHaveLength(1)
})

test('an edit keeps the names of its region, once; a new province counts only with its district', async () => {
  const app = await openEditor()
  const { tap, see, press, type } = app
  expect(field(detailHint).value).toBe('凤山镇滇红路6号 2号仓')
  await type(detailHint, '3号仓')
  await tap('云南省临沧市凤庆县')
  await press('河北省')
  await tap('取消')
  await tap('保存')
  await see('云南省临沧市凤庆县3号仓')
  expect(shopAddresses.get(2)).toMatchObject({ province: 530000, province_name: '云南省', district_name: '凤庆县' })

  await press('编辑')
  await tap('云南省临沧市凤庆县')
  await chooseTianjin(app)
  await tap('保存')
  await see('天津市天津市河东区3号仓')
})

test('an edit keeps what an assistant has changed meanwhile', async () => {
  const { tap, see, type } = await openEditor()
  Object.assign(shopAddresses.get(2)!, { phone: '13900009999', is_default: 1 })
  await type(detailHint, '3号仓')
  await tap('保存')
  await see('云南省临沧市凤庆县3号仓')
  expect(shopAddresses.get(2)).toMatchObject({ name: '茶仓 老杨', phone: '13900009999', is_default: 1 })
})

test('a refused deletion says why and can be repeated', async () => {
  const { tap, see, gone } = await openEditor()
  nextCall('shop_address/del', { does: 'code', msg: '地址使用中' })
  await tap('删除地址')
  await tap('确定')
  await see('地址使用中')
  await pause()
  await tap('确定')
  await isAt(`${business}/${list}`)
  await see('阿岚')
  await gone('茶仓 老杨')
})

test('a row that another shop left in the storage is not offered for editing', async () => {
  const stored = { ...startIn(2, 1), info: { id: 3, shop_id: '1', name: '周小满' } }
  const { see } = await openInOnlineShop('storeManagement/editAddress?title=编辑', { stored })
  await see('地址不存在')
})
