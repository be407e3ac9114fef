import user from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { payBill } from '../../sandbox'
import { fulfil, orders } from '../../sandbox/areas/order/orders'
import { isAt } from '../support/address'
import { openApp, settle, shopper } from '../support/app'
import { cards, pullDown } from '../support/steps'
import { nextOrderCall, openOrderList } from './support'

const openOrder = (id: number, prepare?: () => unknown) =>
  openApp(`#/pages/order/orderDetail?order_id=${id}&table=service_order`, { as: shopper, prepare })

test.each([
  [2011, '未支付', ['取消订单', '付款']],
  [2012, '已支付', ['验证二维码', '下单时间：']],
  [2004, '待验证', ['取消订单', '验证二维码']],
  [2003, '待验证', ['验证二维码', '下单时间：']],
  [2007, '待评论', ['下单时间：', '核销时间：']],
  [2006, '已关闭', ['下单时间：']],
])('order %i reads %s and has %j', async (id, status, texts) => {
  const { see } = await openOrder(id)
  await see(status)
  const optional = ['取消订单', '付款', '验证二维码', '下单时间：', '核销时间：']
  expect(optional.filter(text => document.body.textContent.includes(text))).toEqual(texts)
})

test('the code names the order, and a pull-down shows that the merchant has verified it', async () => {
  vi.doMock('@/common/share/canvas', () => ({ drawCode: async (text: string) => `blob:${text}` }))
  onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
  const { see, tap, back } = await openOrder(2003, () => (orders.get(2003)!.lines[0]!.goods.title = '茶&点?双人'))
  await tap('验证二维码')
  await see('商品名称:茶&点?双人')
  await vi.waitFor(() =>
    expect(document.querySelector('[alt=订单二维码]')!.getAttribute('src')).toBe(
      'blob:../order/orderDetail?order_id=2003',
    ),
  )
  fulfil(orders.get(2003)!)
  back()
  await see('待验证')
  await pullDown()
  await see('待评论')
})

test.each([
  ['answered', undefined],
  ['lost', { does: 'http502' }],
] as const)('a cancel whose reply is %s closes the order here and in the list', async (_, outcome) => {
  const { see, tap, gone, back, sentTo } = await openOrderList(2004)
  await user.click((await cards(1))[0]!)
  await isAt('order/orderDetail?order_id=2004&table=service_order&type=list')
  nextOrderCall('cancleOrder', { msg: '订单处理中' })
  await tap('取消订单')
  await see('订单处理中')
  if (outcome) nextOrderCall('cancleOrder', outcome)
  await tap('取消订单')
  await see('已关闭')
  await gone('验证二维码')
  back()
  await see('交易关闭')
  expect(sentTo('order_operate/cancleOrder')).toEqual([{ summary_id: '2004' }, { summary_id: '2004' }])
})

test('a payment that the host books late shows by itself', async () => {
  const { see, tap, gone, answers } = await openOrder(2011)
  let order = ''
  answers.pay = (asked: { order: string }) => ((order = asked.order), 'paid')
  await tap('付款')
  await tap('微信付款')
  await tap('去支付')
  await gone('选择支付方式')
  await settle()
  await see('未支付')
  payBill(order)
  await see('已支付')
  await gone('付款')
})

test.each([
  [0, 'order/orderDetail?order_id=2003&table=service_order'],
  [77, 'around/goodsInfo?id=77'],
])('a tap on goods with the id %i leads to %s', async (id, address) => {
  const { tap } = await openOrder(2003, () => (orders.get(2003)!.lines[0]!.goods.id = id))
  await tap('苍山下午茶双人套餐')
  await settle()
  await isAt(address)
})
