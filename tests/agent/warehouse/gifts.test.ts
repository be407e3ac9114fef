import { expect, test, vi } from 'vitest'
import { people } from '../../../sandbox'
import { seededItems } from '../../../sandbox/areas/agent/warehouse/seed'
import { isAt } from '../../support/address'
import { loseReply, refuseOnce } from '../../support/presets'
import { cardWith, tapIn, typePassword } from '../../support/steps'
import { openWarehouse, stockAtHost } from './support'

const { tea } = seededItems
const stored = { houseSendItem: { id: tea, goods_name: '绿茶', can_give_count: '4' } }
const openForm = (prepare?: () => unknown) => openWarehouse('send', '&userid=2', { stored, prepare })

test('a gift is checked, confirmed and sent, and the stock list then shows what is left', async () => {
  const app = await openWarehouse('houseList')
  await tapIn(await cardWith('库存 10'), '转赠')
  await app.see('转赠历史')
  await app.type('请输入受赠者', '13800000002')
  await app.tap('搜索')
  await app.tap('林间小鹿')
  await app.see('可转赠库存：4')
  await app.type('请输入转赠数量', '0')
  await app.see('转赠数量需为正整数')
  await app.type('请输入转赠数量', '10')
  await app.tap('确定转赠')
  await app.see('库存不足')
  await app.type('请输入转赠数量', '4')
  await app.tap('确定转赠')
  await app.see('受赠人账号：13800000002')
  await app.see('转赠数量：4')
  await app.see(/^转赠商品：\S+ \S+/)
  await app.tap('确定')
  await typePassword()
  await app.see('转赠成功')
  await app.tap('确定')
  await isAt('house/houseList?hid=12')
  await app.see('库存 6')
  expect(app.sentTo('cloud_store/giving')).toEqual([
    { receive_id: '2', goods_count: '4', pay_password: '111111', cloud_store_id: '12', csg_id: String(tea) },
  ])
})

test('after a lost reply the records show the gift, and the form no longer the stock from before', async () => {
  const app = await openForm(() => loseReply('cloud_store/giving'))
  await app.type('请输入转赠数量', '2')
  await app.tap('确定转赠')
  await app.tap('确定')
  await typePassword()
  await app.see('没有收到支付结果，可能已经成功，请以发货记录为准')
  await cardWith('被转赠人：林间小鹿')
  expect(stockAtHost(tea)).toBe(8)
  await app.tap('确定')
  app.back()
  await app.see('确定转赠')
  await app.gone(/^可转赠库存/)
})

test('what is typed into the form behind the keypad changes nothing', async () => {
  const app = await openForm()
  await app.type('请输入转赠数量', '2')
  await app.tap('确定转赠')
  await app.tap('确定')
  await app.see('忘记密码')
  await app.type('请输入转赠数量', '3')
  await typePassword()
  await app.see('转赠成功')
  expect(stockAtHost(tea)).toBe(8)
})

test('without the receiver there is no form, and without a pay password no confirmation', async () => {
  const app = await openForm(() => {
    refuseOnce('user/getUserInfoById', '系统繁忙')
    people.get(3)!.payPassword = ''
  })
  await app.see('系统繁忙')
  await app.gone('确定转赠')
  await app.tap('重新加载')
  await app.type('请输入转赠数量', '1')
  await app.tap('确定转赠')
  await app.see('你还没有设置提现密码,是否去设置？')
  await app.gone(/受赠人账号/)
})

test('the form goes back without the stored goods', async () => {
  await openWarehouse('send', '&userid=2', { stored: { houseSendItem: { id: tea } } })
  await vi.waitFor(() => expect(location.hash).toContain('tabBar/index'))
})

test('a refused search empties the results, and a tap into the field brings the history back', async () => {
  const app = await openWarehouse('sendUser')
  await app.type('请输入受赠者', '小鹿')
  await app.tap('搜索')
  await app.see('林间小鹿')
  await app.gone('转赠历史')
  refuseOnce('user/search', '搜索太频繁')
  await app.tap('搜索')
  await app.see('搜索太频繁')
  await app.gone('林间小鹿')
  await app.type('请输入受赠者', '山')
  await app.see('山有木兮')
})
