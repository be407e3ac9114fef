import { expect, test, vi } from 'vitest'
import { isAt } from '../../support/address'
import { openApp, settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { logInAgain, loseLogin } from '../../support/logInAgain'
import { nextCall } from '../../support/presets'
import { business, merchant, openInOnlineShop, openInStore, storedShop } from './support'

const storeName = '阿岚茶室（古城店）'

test('without a current shop the home shows the one that the host remembers, and keeps it', async () => {
  const { see, sentTo } = await openApp(`${business}/shop/index`, { as: merchant })
  await see('阿岚茶室')
  expect(sentTo('shop/home')).toEqual([{ shop_id: '' }])
  expect(storedShop()).toEqual(['2', '1', '3'])
})

test('a page opened by its address reads the shop first', async () => {
  const { see, sentTo } = await openApp(`${business}/storeManagement/address`, { as: '13800000007' })
  await see('茶仓 老杨')
  expect(sentTo('shop_address/shopList')).toEqual([{ shop_id: '2' }])
})

test.each([
  ['an online shop', openInOnlineShop, '阿岚茶室', 'manageGoods/goods?shopId=2', '/pagesGoods/goods/shop/shop?id=2'],
  ['a store', openInStore, storeName, 'goodsManage/goodsManage', '/pagesAround/around/index?id=7'],
])('%s has its own goods page and shared card', async (_, open, name, goods, path) => {
  const { see, tap, press, gone, asked } = await open('shop/index')
  await see(name)
  await press('更多操作')
  await tap('分享店铺')
  await gone('分享店铺')
  expect(asked.find(({ kind }) => kind === 'wechatShare')!.fields).toMatchObject({ kind: 'card', title: name, path })
  await tap('商品管理')
  await isAt(`${business}/${goods}`)
})

test('a late reply for the shop just left does not bring it back', async () => {
  const { see, tap, back, gone } = await openInOnlineShop('shop/index')
  await see('阿岚茶室')
  await tap('店铺申请')
  await see(storeName)
  const late = holdReply('shop/home')
  back()
  await late.handled
  await tap('店铺申请')
  await tap(storeName)
  await isAt(`${business}/shop/index`)
  await see(storeName)
  await late.deliver()
  await settle()
  await gone('阿岚茶室')
  expect(storedShop()).toEqual(['7', '2', '3'])
})

test('a chosen shop has its kind at once, and nothing of the old one shows if its home fails', async () => {
  const { see, tap, gone } = await openInOnlineShop('shop/index')
  await see('阿岚茶室')
  await tap('店铺申请')
  nextCall('shop/home', { does: 'http500' })
  await tap(storeName)
  await see('加载失败，点击重试')
  await gone('阿岚茶室')
  await see('0.00')
  await tap('商品管理')
  await isAt(`${business}/goodsManage/goodsManage`)
})

test('the shop outlasts an expired login only for the same user', async () => {
  const { see, sentTo } = await openInStore('shop/index')
  await see(storeName)
  await loseLogin()
  await logInAgain(4)
  expect(storedShop()[0]).toBe('7')
  await logInAgain(3, `${business}/shop/index`)
  await see('小满农场')
  expect(sentTo('shop/home').at(-1)).toEqual({ shop_id: '' })
})

test('the scanner opens only verification codes, and passes the rest of the code as one value', async () => {
  const { see, press, answers } = await openInStore('shop/index')
  for (const text of ['https://example.com/?order_id=1', '../order/orderDetail?order_id=']) {
    answers.scan = text
    await press('扫码核销')
    await see('无法识别该二维码内容')
  }
  answers.scan = '../order/orderDetail?order_id=2012&source=list'
  await press('扫码核销')
  await isAt(`${business}/order/orderDetail?order_id=2012%26source%3Dlist&source=scan`)
})

test('somebody else’s shop cannot be chosen, but its audit result opens', async () => {
  const { see, tap } = await openApp(`${business}/shop/shops`, { as: '13800000003' })
  await tap('陈掌柜杂货铺')
  await settle()
  expect(storedShop()[0]).toBeNull()
  await tap('陈掌柜老物件')
  await see('资料审核中，预计还要1-3个工作日')
  await tap('完成')
  await tap('小满洱海食堂')
  await isAt(`${business}/shop/index`)
  await vi.waitFor(() => expect(storedShop()).toEqual(['8', '2', '3']))
})
