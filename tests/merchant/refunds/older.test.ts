import { expect, test, vi } from 'vitest'
import { agree, refunds } from '../../../sandbox/areas/order/refund/refunds'
import { isAt } from '../../support/address'
import { inOnlineShop, inStore, nextShopCall } from '../backOffice'

const applied = 'order/afterOrderDetail?order_id=101&order_sn=TK301100101'

test('a return is agreed to on the application page, and paid on the detail', async () => {
  const { tap, see, gone, sentTo } = await inOnlineShop(applied)
  await see('退款退货')
  await see('单价：168元')
  await see('21.00元')
  await gone('确认退款')
  await tap('申请理由')
  await isAt('business/order/applicationReason?id=101&order_sn=TK301100101&or_refund_type=2')
  nextShopCall('order/delayRefund', { msg: '请先设置退货地址' })
  await tap('同意')
  await tap('茶仓 老杨')
  await tap('确认')
  await see('请先设置退货地址')
  await tap('确认')
  await see('发货时间：')
  await gone('申请理由')
  expect(refunds.get(101)).toMatchObject({ state: 4, returnTo: { name: '茶仓 老杨' } })

  await tap('确认退款')
  await see(/^同意后，¥[\d.]+将立即退还给买家$/)
  await tap('确定')
  await gone('确认退款')
  expect(refunds.get(101)!.state).toBe(5)
  expect(sentTo('order/delayRefund').at(-1)).toEqual({ or_sn: 'TK301100101', shop_type: '1' })
})

test('"同意" on an outdated application sends nothing and shows where the refund stands', async () => {
  const { tap, see, sentTo } = await inOnlineShop(
    'order/applicationReason?id=101&order_sn=TK301100101&or_refund_type=2',
  )
  await see('同意')
  agree(refunds.get(101)!)
  await tap('同意')
  await tap('确认')
  await isAt(`business/${applied}`)
  await see('确认退款')
  expect(sentTo('order/delayRefund')).toEqual([])
})

test('a refusal asks nothing and goes back past the detail', async () => {
  const { tap, see, sentTo } = await inOnlineShop('storeManagement/discussManage')
  await see('评价人')
  const { openAddress } = await import('@/kit/pages')
  openAddress(`/pages/business/${applied}`)
  await tap('申请理由')
  await tap('拒绝')
  await isAt('business/storeManagement/discussManage')
  expect(sentTo('order/refusedOrder')).toEqual([{ or_sn: 'TK301100101', shop_type: '1' }])
})

test('an agreement that pays at once asks first', async () => {
  const { tap, see, sentTo } = await inOnlineShop('order/applicationReason?id=102&or_refund_type=1')
  await tap('同意')
  await see(/^同意后，¥[\d.]+将立即退还给买家$/)
  await tap('取消')
  expect(sentTo('order/okRefund')).toEqual([])
  await tap('同意')
  await tap('确定')
  await vi.waitFor(() => expect(refunds.get(102)!.state).toBe(5))
})

test("a store's detail has no freight, and sends its agreement as JSON", async () => {
  const page = 'order/afterOrderDetailoffline?order_id=112'
  const { tap, see, gone, sentTo } = await inStore(page, () => Object.assign(refunds.get(112)!, { state: 4, type: 2 }))
  await see('3元')
  await see('5.00元')
  await gone('运费（快递）')
  await gone('付款时间：')
  await tap('确认退款')
  await tap('确定')
  // A form would have made a text of the number.
  await vi.waitFor(() => expect(sentTo('order/delayRefund')).toEqual([{ or_sn: 'TK303600112', shop_type: 2 }]))
})

test('the application of an exchange offers no agreement', async () => {
  const { see, gone } = await inOnlineShop('order/applicationReason?id=101&order_sn=TK301100101&or_refund_type=3')
  await see('拒绝')
  await gone('同意')
})
