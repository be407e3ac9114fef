import { expect, test, vi } from 'vitest'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { cardWith, cards, pullDown, tapIn, valueIn } from '../../support/steps'
import { openWarehouse } from './support'

const first = '订单号：YC269101'

test.each([
  ['快递配送', '请输入快递单号', 'SF2000300040', /快递员已上门揽收/],
  ['用户自提', '比如自提地点、时间', '周六上午', '自提备注：周六上午'],
  ['其他配送', '请输入联系方式', '王师傅 0571-88881234', '快递员联系方式：王师傅 0571-88881234'],
])('an order fulfilled by %s leaves the list, and comes back with its delivery', async (way, hint, value, shown) => {
  const app = await openWarehouse('orderList', '&type=1')
  await tapIn(await cardWith(first), '添加物流')
  await app.tap(way)
  await app.tap('确定')
  await app.see('请输入物流信息')
  await app.type(hint, value)
  await app.tap('确定')
  await app.see('发货成功')
  await app.gone(first)
  await app.scrollDown()
  await cards(19)

  await pullDown()
  await tapIn(await cardWith(first), '查看物流')
  await app.see(shown)
})

test('a refused delivery keeps its popup; after a lost reply the list shows that it went through', async () => {
  const app = await openWarehouse('orderList', '&type=2')
  await tapIn((await cards(4))[0]!, '添加物流')
  await app.type('请输入快递单号', 'SF2000300040')
  refuseOnce('cloud_store/deliver', '单号有误')
  await app.tap('确定')
  await app.see('单号有误')
  loseReply('cloud_store/deliver')
  await app.tap('确定')
  await app.see('网络异常，请检查网络')
  await cards(3)
  await app.gone('配送方式')
})

test('a number that was typed outlasts its popup, and a delivery that never arrived, also where the reloaded list no longer holds the order', async () => {
  const app = await openWarehouse('orderList', '&type=2')
  await tapIn(await cardWith(first), '添加物流')
  await app.type('请输入快递单号', 'SF2000300040')
  app.back()
  await app.gone('配送方式')
  await tapIn(await cardWith(first), '添加物流')
  await app.see('配送方式')
  vi.stubGlobal('fetch', vi.fn(fetch).mockRejectedValueOnce(new TypeError('Failed to fetch')))
  // A first page without the order, as for one that lies on a later page.
  nextCall('cloud_store/shippingIndex', { code: 200 })
  await app.tap('确定')
  await app.gone('配送方式')
  await pullDown()
  await tapIn(await cardWith(first), '添加物流')
  expect(valueIn('请输入快递单号')).toBe('SF2000300040')
})

test('the goods filter stays applied on another tab, and a courier may have nothing to tell', async () => {
  const app = await openWarehouse('orderList')
  await app.tap('商品筛选')
  await app.press(/山野土蜂蜜/, 'radio')
  await app.press('待收货', 'tab')
  const [withoutTrace] = await cards(2)
  expect(app.sentTo('cloud_store/shippingIndex').at(-1)).toMatchObject({ goods_id: '1', status: '2' })
  await tapIn(withoutTrace!, '查看物流')
  await app.see('暂无物流信息')
})
