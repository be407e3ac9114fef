import { beforeEach, expect, test } from 'vitest'
import { app, logIn, people, resetState } from '../../../sandbox'
import { decideCancellation } from '../../../sandbox/areas/agent/warehouse/shipments'
import { movements, warehouseOf } from '../../../sandbox/areas/agent/warehouse/stock'

beforeEach(resetState)

async function call(user: number, action: string, fields: Record<string, string | number> = {}) {
  const caller = people.get(user)!
  const all = { cloud_store_id: warehouseOf(caller)?.id, page: 1, keyword: '', pay_password: '111111', ...fields }
  const body = String(new URLSearchParams(Object.entries(all).map(([name, value]) => [name, String(value)])))
  const headers = { token: logIn(caller).token, 'content-type': 'application/x-www-form-urlencoded' }
  return (await app.request(`/api/${action}`, { method: 'POST', body, headers })).json()
}

/** In, held and out, after checking that the records and the stock list tell the same. */
async function totalsOf(user: number) {
  const read = async (action: string) => (await call(user, `cloud_store/${action}`)).data
  const { total_count, stock_count, sales_count } = await read('home')
  const stock: { stock_count: number }[] = (await read('depotGoodsIndex')).data
  expect([
    (await read('purchaseIndex')).goods_count,
    stock.reduce((sum, row) => sum + row.stock_count, 0),
    (await read('shippingIndex')).goods_count,
  ]).toEqual([total_count, stock_count, sales_count])
  return [total_count, stock_count, sales_count]
}

const receiver = { receive_name: '周', receive_tel: '13900000001', receive_address: '大理' }

test('the stock adds up through a purchase, a shipment, its return and a gift', async () => {
  expect(await totalsOf(3)).toEqual([128, 57, 71])

  const goods_arr = JSON.stringify([{ goods_id: 1, sku_id: 0, count: 5 }])
  const preview = await call(3, 'order/confirmShow', { source: 'cloud_store_in', buy_type: 'now', goods_arr })
  const order = await call(3, 'order/confirmSubmit', { order_key: preview.data.order_key, messages: '[]' })
  expect(await totalsOf(3)).toEqual([128, 57, 71])
  await call(3, 'order/orderPay', { pay_type: 'balance', table: 'order', main_orderid: order.data.main_orderid })
  expect(await totalsOf(3)).toEqual([133, 62, 71])

  await call(3, 'cloud_store/deliver', { csg_id: 1, goods_count: 25, ...receiver })
  const shipment = movements.all.at(-1)!
  await call(3, 'cloud_store/shippingCancel', { order_id: shipment.id })
  expect(await totalsOf(3)).toEqual([133, 37, 96])
  decideCancellation(shipment, true)
  expect(() => decideCancellation(shipment, true)).toThrow('没有待审核的撤销申请')
  expect(await totalsOf(3)).toEqual([133, 62, 71])

  await call(3, 'cloud_store/giving', { csg_id: 1, goods_count: 3, receive_id: 2 })
  expect(await totalsOf(3)).toEqual([133, 59, 74])
  expect(await totalsOf(2)).toEqual([3, 3, 0])
})

test.each([
  [1, 'home', { cloud_store_id: 12 }, '云仓不存在'],
  [1, 'deliver', { csg_id: 1, goods_count: 1, ...receiver }, '云仓商品不存在'],
  [1, 'shippingCancel', { order_id: 1 }, '发货单不存在'],
  [1, 'expressInfo', { order_id: 9104 }, '订单不存在'],
  [3, 'deliver', { csg_id: 1, goods_count: 21, ...receiver }, '云仓库存不足'],
  [3, 'shippingUpdate', { order_id: 4, ...receiver }, '当前状态不能修改'],
  [3, 'giving', { csg_id: 6, goods_count: 5, receive_id: 2 }, '可转赠库存不足'],
])('user %i is refused %s with %j', async (user, action, fields, msg) => {
  expect(await call(user, `cloud_store/${action}`, fields)).toMatchObject({ code: 0, msg })
})
