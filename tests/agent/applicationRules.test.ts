import { expect, test } from 'vitest'
import type { ApplicationRow } from '@/areas/agent/applications/api'
import { amountsOf, countError, isInBand } from '@/areas/agent/applications/price'
import { buttonsOf } from '@/areas/agent/applications/states'

const band = { min_price: '10.00', max_price: '20.00' }

test.each([
  ['10', '1', '10.00', '0.00'],
  ['10.5', '3', '31.50', '1.50'],
  ['10.004', '100', '1000.40', '0.40'],
  ['abc', '', '0.00', '0.00'],
])('%s × %s costs %s and returns %s', (price, count, total, refund) => {
  expect(amountsOf({ price, count, band })).toMatchObject({ total_amount: total, refund_amount: refund })
})

test('beans are rounded for each piece: the price up, the refund down', () => {
  expect(amountsOf({ price: '10.5', count: '3', band, inBeans: true })).toEqual({
    total_amount: '31.50',
    refund_amount: '1.50',
    cheng_dou_pay: 1,
    cheng_dou_total_amount: '81',
    cheng_dou_refund_amount: '3',
  })
})

test.each([
  ['10', band, true],
  ['20.000', band, true],
  ['9.999', band, false],
  ['20.01', band, false],
  ['1e1', band, false],
  ['', { min_price: 0, max_price: 5 }, false],
  ['0', undefined, false],
])('the price "%s" in %o: %s', (price, given, isValid) => expect(isInBand(price, given)).toBe(isValid))

test.each([
  ['', '请输入商品数量'],
  ['0', '商品数量不能小于1'],
  ['1.5', '商品数量需为正整数'],
  ['12', undefined],
])('the count "%s": %s', (count, error) => expect(countError(count)).toBe(error))

test.each([
  [0, 0, 0, '待审核'],
  [2, 0, '', '审核被拒'],
  [1, 0, '0', '去支付'],
  [1, 0, 7, '查看订单 去支付'],
  [1, 1, 7, '查看订单 同行单物流 再次申购'],
])('status %i, pay status %i and order "%s" offer %s', (status, pay_status, order_id, texts) => {
  const buttons = buttonsOf({ status, pay_status, order_id } as ApplicationRow)
  expect(buttons.map(({ text }) => text).join(' ')).toBe(texts)
})
