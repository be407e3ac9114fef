import { expect, test } from 'vitest'
import { logIn, people, app as server, resetState } from '../../../sandbox'
import { shopBalance } from '../../../sandbox/areas/merchant/balance'
import { shops } from '../../../sandbox/areas/mall/shops'
import { orders, toPay } from '../../../sandbox/areas/order/orders'
import { inOnlineShop, inStore, nextShopCall } from '../backOffice'

const scanned = (id: number) => `order/orderDetail?order_id=${id}&source=scan`

test('a scanned order is verified after a question, and its money is no longer frozen', async () => {
  const { see, tap, gone, sentTo } = await inStore(scanned(3031))
  const before = shopBalance(shops.get(7)!)
  await see('￥17.5') // the discounts with the points
  await tap('确认核销')
  await tap('取消')
  await tap('确认核销')
  await see('请确认是否核销？')
  await tap('核销')
  await see('核销时间：')
  await gone('确认核销')
  expect(sentTo('order/verifyQrcode')).toEqual([{ order_id: '3031', shop_id: '7' }])
  const paid = toPay(orders.get(3031)!)
  expect(shopBalance(shops.get(7)!)).toMatchObject({ available: before.available + paid, frozen: before.frozen - paid })
})

test.each([
  ['from the list', 'order/orderDetail?order_id=3031&source=list', false, 's1'],
  ['to be paid in the store', scanned(3032), true, 's1'],
  ['verified already', scanned(3034), false, 's2'],
])('an order %s', async (_, page, canVerify, stamp) => {
  const { see, gone } = await inStore(page)
  await see('实付金额')
  await (canVerify ? see : gone)('确认核销')
  expect(document.querySelector(`img[src$="business/${stamp}.png"]`)).not.toBeNull()
})

test("the store's order can't be verified from the online shop", async () => {
  const { see, tap } = await inOnlineShop(scanned(3031))
  await tap('确认核销')
  await tap('核销')
  await see('该订单不属于当前店铺')
  expect(orders.get(3031)!.status).toBe(1)
})

test('after a lost reply the page shows that the order is verified', async () => {
  const { see, tap, gone } = await inStore(scanned(3031), () => nextShopCall('order/verifyQrcode', { does: 'http502' }))
  await tap('确认核销')
  await tap('核销')
  await see('核销时间：')
  await gone('加载中')
})

test('a verified order that cannot be read again says so, and is not offered a second time', async () => {
  const { see, tap, gone } = await inStore(scanned(3031))
  await tap('确认核销')
  nextShopCall('store_order/orderDetail', { does: 'http500' })
  await tap('核销')
  await see('核销成功')
  await gone('确认核销')
  await tap('重新加载')
  await see('核销时间：')
})

test.each([
  ['business/order/index', { shop_id: 2, page: 1, status: 6 }],
  ['business/order/detail', { shop_id: 3, order_id: 3001 }],
  ['business/store_order/orderDetail', { order_id: 3031 }],
  ['business/order/verifyQrcode', { shop_id: 9, order_id: 3031 }],
  ['business/order/ordersShipment', { data: [{ order_sn: 'CX730013001' }] }],
  ['business/order/refundDetail', { shop_id: 3, or_id: 102 }],
  ['business/order/okRefund', { shop_type: 1, or_sn: 'TK301200102' }],
  ['business/comments/businessReply', { id: 8001, reply: '谢谢' }],
  ['api/order/closeOrder', { order_sn: 'CX730023002' }],
  ['api/order_operate/extendedReceipt', { order_id: 3003, type: 1 }],
  ['api/order_operate/checkLogisticsGoods', { order_id: 3003 }],
])('"%s" is refused to another merchant', async (action, fields) => {
  resetState()
  const headers = { token: logIn(people.get(5)!).token, 'content-type': 'application/json' }
  const reply = await server.request(`/${action}`, { method: 'POST', headers, body: JSON.stringify(fields) })
  expect((await reply.json()).msg).toMatch(/不存在/)
})
