import { beforeEach, expect, test } from 'vitest'
import { people, resetState } from '../../../sandbox'
import { goods } from '../../../sandbox/areas/mall/goods'
import { orders, type OrderRecord } from '../../../sandbox/areas/order/orders'
import {
  addParcels,
  agree,
  apply,
  ownRefund,
  payOut,
  refunds,
  reject,
  revoke,
} from '../../../sandbox/areas/order/refund/refunds'
import { ledger } from '../../../sandbox/core/money'

beforeEach(resetState)

const applyFor = (order: OrderRecord, type: 1 | 2, goodsId?: number) =>
  apply(order, { type, goods: goodsId, reason: '其他', explanation: '不要了', pictures: [] })
const parcel = { courier: '顺丰速运', number: 'SF100001', goods: [] }
const moves = () => ledger.all.map(({ currency, amount }) => [currency, amount])

test.each<[string, Partial<OrderRecord>, [string, number][]]>([
  ['from the balance', { paidBy: 'balance' }, [['balance', 29_600]]],
  ['from the income', { paidBy: 'promotion' }, [['promotion', 29_600]]],
  ['by WeChat Pay with a coupon', { paidBy: 'wxpay', discount: 600 }, [['balance', 29_000]]],
  ['in points', { paidBy: 'zero', cash: 0, points: 1200 }, [['points', 1200]]],
])('what was paid %s comes back once, with the stock', (_, payment, expected) => {
  const order = Object.assign(orders.get(2019)!, payment)
  const line = order.lines[0]!
  const sku = goods.get(line.goods.id)!.skus.find(({ id }) => id === line.sku.id)!
  const stock = sku.stock
  const refund = applyFor(order, 1)
  agree(refund)
  for (const again of [agree, payOut, revoke]) expect(() => again(refund)).toThrow()
  expect(() => applyFor(order, 1)).toThrow()
  expect(moves()).toEqual(expected)
  expect([sku.stock, refund.state, order.refund, order.status]).toEqual([stock + 1, 5, 2, 5])
})

test('one goods of two brings back its share and leaves the order open', () => {
  const order = Object.assign(orders.get(2019)!, { discount: 2960 })
  const line = order.lines[0]!
  agree(applyFor(order, 1, line.goods.id))
  expect(moves()).toEqual([['balance', line.price * 0.9]])
  expect(order.status).toBe(3)
})

test('a return pays nothing until the merchant does, and can be revoked until its parcel is entered', () => {
  const order = orders.get(2019)!
  const first = applyFor(order, 2)
  expect(order.refund).toBe(1)
  agree(first)
  expect(order.refund).toBe(2)
  revoke(first)
  expect(order.refund).toBe(0)

  const second = applyFor(order, 2)
  expect(() => addParcels(second, [parcel])).toThrow()
  agree(second)
  expect(() => addParcels(second, [parcel, parcel])).toThrow()
  addParcels(second, [parcel])
  expect(() => revoke(second)).toThrow()
  reject(second, '商品有损坏')
  expect([order.refund, moves()]).toEqual([0, []])
})

test("nobody reaches another buyer's refund", () => {
  expect(() => ownRefund(people.get(2)!, refunds.all[0]!.id)).toThrow()
})
