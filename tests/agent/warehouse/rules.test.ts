import { expect, test } from 'vitest'
import { firstFault, soldOutNotice, type ShipmentDraft } from '@/areas/agent/warehouse/shipments/checks'
import { totalFontSize } from '@/areas/agent/warehouse/stock/totals'
import { emptyReceiver, type Receiver } from '@/common/address/receiver'

const honey = { id: 1, goods_id: 1, title: '蜂蜜', stock_count: 20 }
const receiver = { ...emptyReceiver(), name: ' ', phone: '13900000001', addressName: '云南省', addressDetail: '1号' }
const valid: ShipmentDraft = { mode: 'new', goodsArray: [honey], goods: honey, sendCount: '20', receiver, message: '' }
const to = (changes: Partial<Receiver>) => ({ receiver: { ...receiver, ...changes } })
const soldOut = { goods_id: '2191', stock_count: 5 }

test.each<[Partial<ShipmentDraft>, string | undefined]>([
  [{}, undefined],
  [{ goodsArray: [], goods: undefined }, '暂无可发货商品'],
  [{ goods: undefined, sendCount: '' }, '请选择发货商品'],
  [{ goods: soldOut, sendCount: '' }, soldOutNotice],
  ...['', '0', '01', '1.5', '-1'].map(sendCount => [{ sendCount }, '请输入正确的发货数量'] as [object, string]),
  [{ sendCount: '100' }, '发货数量不得大于库存数量'],
  [{ goods: { ...honey, stock_count: 0 }, sendCount: '1' }, '发货数量不得大于库存数量'],
  [to({ name: '', phone: '' }), '请输入收件人姓名'],
  [to({ phone: '1390000000' }), '请输入正确的11位联系电话'],
  [to({ phone: '23900000001' }), '请输入正确的11位联系电话'],
  [to({ addressName: '', addressDetail: '' }), '请选择所在区域'],
  [{ mode: 'again', ...to({ addressName: '', addressDetail: '' }) }, '请输入详细地址'],
  [{ message: '字'.repeat(31) }, '发货留言最多30字'],
  [{ mode: 'edit', goodsArray: [], sendCount: '100' }, undefined],
  [{ mode: 'edit', goods: soldOut }, soldOutNotice],
])('a shipment with %j: %s', (changes, fault) => {
  expect(firstFault({ ...valid, ...changes })).toBe(fault)
})

test('a longer total is drawn smaller', () => {
  const sizes = [0, 5, 6, 8, 9, 10, 11].map(length => totalFontSize('9'.repeat(length)))
  expect(sizes).toEqual([48, 48, 36, 36, 30, 30, 22])
})
