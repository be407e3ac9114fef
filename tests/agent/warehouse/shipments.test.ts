import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { findPreselected } from '@/areas/agent/warehouse/shipments/preselected'
import { people } from '../../../sandbox'
import { customer, seededItems } from '../../../sandbox/areas/agent/warehouse/seed'
import { bookIn, findItem, items, movements, shipOut } from '../../../sandbox/areas/agent/warehouse/stock'
import { isAt } from '../../support/address'
import { pause, toasts } from '../../support/app'
import { loseReply, refuseOnce } from '../../support/presets'
import { cardWith, cards, field, tapIn, typePassword, valueIn } from '../../support/steps'
import { buttonsOf, openWarehouse, stockAtHost } from './support'

const { honey } = seededItems
type App = Awaited<ReturnType<typeof openWarehouse>>

async function confirm({ tap }: App) {
  await tap('立即发货')
  await tap('发货')
}

test('a new shipment takes its receiver from the address book, is booked once, and gives way to the records', async () => {
  const app = await openWarehouse('index')
  await app.tap('阳光青提 2斤装 顺丰冷链')
  await app.see('剩余库存：14')
  await app.type('请输入发货数量', '6')
  await app.tap('选择本地地址')
  await app.tap(/沙溪镇寺登街5号/)
  await confirm(app)
  await app.see('云仓发货')
  await typePassword()
  await app.see('发货成功')
  await user.click(await app.see('立即发货'))
  await isAt('house/outList?hid=12')
  expect(app.sentTo('cloud_store/deliver')).toEqual([
    {
      cloud_store_id: '12',
      csg_id: '2',
      goods_count: '6',
      receive_name: '周满仓',
      receive_tel: '13800000003',
      receive_address: '云南省大理白族自治州剑川县沙溪镇寺登街5号',
      receive_message: '',
      pay_password: '111111',
    },
  ])
  await cardWith('周满仓')
  await app.press('返回')
  await app.see('51') // 57 before
})

test('a refused shipment stays on the keypad; after a lost reply the records show it over the form', async () => {
  const app = await openWarehouse('outGoods', '&gid=1&oid=1')
  await confirm(app)
  refuseOnce('cloud_store/deliver', '云仓盘点中')
  await typePassword()
  await app.see('云仓盘点中')
  await app.press('关闭')
  await pause()

  await confirm(app)
  loseReply('cloud_store/deliver')
  await typePassword()
  await app.see('没有收到支付结果，可能已经成功，请以发货记录为准')
  await app.tap('确定')
  await app.see('累计出库：')
  expect(stockAtHost(honey)).toBe(14)
  await app.press('返回')
  await app.see('剩余库存：14')
  expect(valueIn('请输入发货数量')).toBe('6')

  await confirm(app)
  await app.see('上次支付可能已经成功，仍要再次支付吗？')
  await app.tap('取消')
  await user.clear(field('请输入联系电话'))
  await user.type(field('请输入联系电话'), '13900000077')
  await confirm(app)
  await app.see('请输入支付密码')
})

test('sending goods again that are out of stock chooses no others', async () => {
  const app = await openWarehouse('outList')
  await tapIn(await cardWith('沙溪软米'), '再发一次')
  await app.see('剩余库存：0')
  await app.gone('所在区域')
  await app.tap('立即发货')
  await app.gone('发货信息确认')
  await vi.waitFor(() => expect(toasts()).toEqual(['请选择发货商品']))
})

test('sending again takes the SKU of the earlier shipment, not the first one of its goods', async () => {
  function shipLargeJars() {
    const owner = people.get(3)!
    bookIn(owner, { ...items.get(honey)!, sku: 9001, skuName: '1kg大罐' }, 9, 'CX1')
    shipOut(findItem(owner, 9001)!, 2, customer(0))
  }
  const app = await openWarehouse('outList', '', { prepare: shipLargeJars })
  await tapIn(await cardWith('1kg大罐'), '再发一次')
  await app.see('剩余库存：7')
})

test.each([
  ['one of its variants, which is found by its whole name', ['青提 15斤装', '青提 5斤装'], 2],
  ['the variant right after the name', ['青提15斤装', '青提5斤装'], 2],
  ['only other variants', ['青提 15斤装', '青提 9斤装'], undefined],
  ['no variant', ['青提'], 1],
])('sending again, where the titles name %s', (_, titles, id) => {
  const rows = titles.map((title, index) => ({ id: index + 1, goods_id: 7, title, stock_count: 9 }))
  expect(findPreselected(rows, '7', { goods_name: '青提', sku_name: '5斤装' })?.id).toBe(id)
})

test('the address of a shipment that took the last pieces can be corrected, without a password', async () => {
  const app = await openWarehouse('outList')
  await tapIn(await cardWith('沙溪软米'), '编辑')
  await app.type('请输入详细地址', '大理市人民路1号')
  expect(valueIn('请输入发货数量')).toBe('12')
  await confirm(app)
  await app.see('修改成功')
  await isAt('house/outList?hid=12')
  await cardWith('大理市人民路1号')
  expect(app.sentTo('user_money/withdrawMoney')).toEqual([])
})

test('a shipment that fails to load gives a retry, and no form', async () => {
  const prepare = () => refuseOnce('cloud_store/shippingShow', '系统繁忙')
  const app = await openWarehouse('outGoodsEdit', '&gid=2191&oid=7', { prepare })
  await app.see('系统繁忙')
  await app.gone('立即发货')
  await app.tap('重新加载')
  await app.tap('立即发货')
  await app.see('提示')
  await app.gone('发货信息确认')
})

test('each state has its buttons, and a gift has none', async () => {
  await openWarehouse('outList')
  const rows = await cards(10)
  expect([0, 2, 3, 5, 7].map(index => buttonsOf(rows[index]!))).toEqual([
    '撤销 编辑 再发一次',
    '再发一次',
    '再发一次 查看物流',
    '再发一次',
    '',
  ])
  expect(rows[2]!.textContent).toContain('撤销审核中')
  expect(rows[7]!.textContent).toContain('被转赠人：山有木兮')
})

test.each([
  ['answered', () => {}],
  ['lost', () => loseReply('cloud_store/shippingCancel')],
])('after a cancellation whose reply is %s, the row shows that it is under review', async (_, prepare) => {
  const app = await openWarehouse('outList', '', { prepare })
  await tapIn(await cardWith('沙溪软米'), '撤销')
  await user.dblClick(await app.see('确定'))
  await vi.waitFor(async () => expect((await cardWith('沙溪软米')).textContent).toContain('撤销审核中'))
  expect(app.sentTo('cloud_store/shippingCancel')).toEqual([{ order_id: '2' }])
})

test('a parcel shows its stations; a pick-up asks no courier and shows none of them', async () => {
  const app = await openWarehouse('outList')
  const rows = await cards(10)
  await tapIn(rows[3]!, '查看物流')
  await app.see(/快递员已上门揽收/)
  await tapIn(rows[4]!, '查看物流')
  await app.see('物流公司：自提')
  await app.see('暂无信息')
  await app.gone(/快递员已上门揽收/)
  const { trackingNumber, to } = movements.get(4)!.shipment!
  expect(app.sentTo('common/expressQuery')).toEqual([{ express_no: trackingNumber, phone: to.phone }])
})
