import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { shops } from '../../../sandbox/areas/mall/shops'
import { shopAddresses } from '../../../sandbox/areas/merchant/addresses'
import { changeShopBalance, shopBalance } from '../../../sandbox/areas/merchant/balance'
import { orders } from '../../../sandbox/areas/order/orders'
import { agree, refunds } from '../../../sandbox/areas/order/refund/refunds'
import { isAt } from '../../support/address'
import { pause } from '../../support/app'
import { owned } from '../../support/balances'
import { changeReplyOnce } from '../../support/changeReply'
import { holdReply } from '../../support/holdReply'
import { logInAgain } from '../../support/logInAgain'
import { cards, pullDown, tapIn } from '../../support/steps'
import { inOnlineShop, nextShopCall } from '../backOffice'

const detail = (oid: number) => inOnlineShop(`after/afterDetail?shopId=2&oid=${oid}`)
const cardOf = (number: string) => screen.getByText(number).closest('article')!

test('the list says what waits, with a time that never goes below zero', async () => {
  const { asked } = await inOnlineShop('after/afterOrder?shopId=2')
  await cards(10)
  expect(cardOf('TK301100101').textContent).toMatch(/共2件.*¥210.*退货退款，请处理还剩1天1[89]小时/s)
  expect(cardOf('TK301300103').textContent).toContain('还剩0天0小时0分钟')
  expect(cardOf('TK301400104').textContent).toMatch(/退货退款，请处理(?!还剩)/)
  expect(cardOf('TK301600106').textContent).not.toContain('请处理')

  await tapIn(cardOf('TK301100101'), '复制')
  expect(asked).toContainEqual({ kind: 'copy', fields: { text: 'TK301100101' } })
  await tapIn(cardOf('TK301200102'), '查看详情')
  await isAt('business/after/afterDetail?shopId=2&oid=102')
})

test('the goods come back to the chosen address, and only then the money goes out', async () => {
  const { tap, see, gone, sentTo } = await detail(101)
  const balance = () => owned(2603, 'balance')
  const before = balance()
  await tap('同意退货')
  await tap('茶仓 老杨')
  await pullDown() // or the answer of an earlier one comes only now
  await tap('确认')
  await see('请等待买家退货')
  expect(refunds.get(101)!.returnTo).toMatchObject({ name: '茶仓 老杨', address: '凤山镇滇红路6号 2号仓' })
  expect(balance()).toBe(before)

  await tap('已收到货，同意退款')
  await see('确认同意退款？')
  await tap('确定')
  await see('退款成功')
  await gone('已收到货，同意退款')
  expect(balance()).toBe(before + 21000)
  const fields = { or_sn: 'TK301100101', shop_id: '2' }
  expect(sentTo('order/delayRefund')).toEqual([{ ...fields, shop_address_id: '2' }, fields])
})

test('a shop without an address hears that a return needs one; one whose addresses are not known sends nothing', async () => {
  const { tap, see, sentTo } = await inOnlineShop('after/afterDetail?shopId=2&oid=101', () => {
    shopAddresses.all.filter(row => row.shop_id === 2).forEach(shopAddresses.remove)
    nextShopCall('shop_address/shopList', { does: 'http500' })
  })
  await tap('同意退货')
  await tap('确认')
  await see('请选择退货地址')
  expect(sentTo('order/delayRefund')).toEqual([])
  await tap('重新加载')
  await see('暂无数据')
  await tap('确认')
  await see('请先设置退货地址')
  expect(sentTo('order/delayRefund')).toEqual([{ or_sn: 'TK301100101', shop_id: '2' }])
})

test('a refund without a return is paid by the agreement, which says so and asks first', async () => {
  const { tap, see, gone, sentTo } = await detail(102)
  await tap('同意退货')
  await see(/^同意后，¥[\d.]+将立即退还给买家$/)
  await gone('选择退货地址')
  await tap('取消')
  expect(sentTo('order/okRefund')).toEqual([])
  await tap('同意退货')
  await tap('确定')
  await see('退款成功')
  expect(sentTo('order/okRefund')).toEqual([{ or_sn: 'TK301200102', shop_id: '2' }])
})

test('it is not paid while the buyer has changed it to another amount', async () => {
  const { tap, see, sentTo } = await detail(102)
  await tap('同意退货')
  orders.get(3012)!.discount = 900
  await tap('确定')
  await see('退款申请已变化，请重新确认')
  await see('¥60.00')
  expect(sentTo('order/okRefund')).toEqual([])
  await tap('同意退货')
  await see('同意后，¥60.00将立即退还给买家')
})

test('a decision shows in the list, which is not read again, also if its page closes before the answer', async () => {
  const { tap, gone, back, sentTo } = await inOnlineShop('after/afterOrder?shopId=2')
  await tapIn(await vi.waitFor(() => cardOf('TK301200102')), '查看详情')
  await tap('同意退货')
  const decision = holdReply('order/okRefund')
  await tap('确定')
  await decision.handled
  back()
  await gone('退款信息')
  await decision.deliver()
  await vi.waitFor(() => expect(cardOf('TK301200102').textContent).toMatch(/退款成功.*退款原因/s))
  expect(sentTo('order/refundIndex')).toHaveLength(1)
})

test('an outdated page does not pay for goods that have not come back', async () => {
  const { tap, see, gone, sentTo } = await detail(101)
  await tap('同意退货')
  agree(refunds.get(101)!)
  await tap('确认')
  await see('请等待买家退货')
  await gone('选择退货地址')
  expect(sentTo('order/delayRefund')).toEqual([])
})

test('nor does a second tap after a lost reply', async () => {
  const { tap, see, sentTo } = await detail(101)
  await tap('同意退货')
  nextShopCall('order/delayRefund', { does: 'http502' })
  const send = fetch
  globalThis.fetch = async (url, init) => {
    // The reading after the lost reply fails too, so the page still shows the application.
    if (String(url).endsWith('delayRefund')) nextShopCall('order/refundDetail', { does: 'http500' })
    return send(url, init)
  }
  await tap('确认')
  await see('网络异常，请检查网络')
  await pause()
  await tap('确认')
  await see('请等待买家退货')
  expect(sentTo('order/delayRefund')).toHaveLength(1)
  expect(refunds.get(101)!.state).toBe(4)
})

test('an outdated page refuses no goods that a colleague has let the buyer send back', async () => {
  const { tap, see, type, sentTo } = await detail(101)
  await tap('拒绝退货申请')
  await type('请填写拒绝原因', '签收时完好')
  agree(refunds.get(101)!)
  await tap('确定')
  await see('请等待买家退货')
  expect(sentTo('order/refusedOrder')).toEqual([])
})

test("a refusal needs a reason, which outlives a lost network and the host's no", async () => {
  const { tap, see, type, gone, net } = await detail(101)
  await tap('拒绝退货申请')
  await tap('确定')
  await see('请填写拒绝原因')
  await type('请填写拒绝原因', '签收时完好')
  nextShopCall('order/refusedOrder', { does: 'code', msg: '操作频繁' })
  await tap('确定')
  await see('操作频繁')
  await pause()
  net.down = true
  await tap('确定')
  await see('网络异常，请检查网络')
  await pause()
  net.down = false
  await tap('确定')
  await see('已拒绝')
  await gone('同意退货')
  expect(refunds.get(101)!.remark).toBe('签收时完好')
})

test("the buyer's parcel can be followed", async () => {
  const { tap, see } = await detail(105)
  await see('买家已退货')
  await tap('查看物流')
  await isAt('order/logistics_details?ogid=YT7460025510&tel=13800000004')
})

test('an exchange can be refused, but not agreed to', async () => {
  const { see, gone } = await detail(101)
  await see('同意退货')
  changeReplyOnce<object>('order/refundDetail', refund => ({ ...refund, or_refund_type: 3 }))
  await pullDown()
  await gone('同意退货')
  await see('拒绝退货申请')
})

test('a shop that has withdrawn its money must recharge before it pays a refund', async () => {
  const { tap, see } = await detail(103)
  const shop = shops.get(2)!
  changeShopBalance(shop, { kind: 'withdrawal', amount: -shopBalance(shop).available, why: '提现' })
  await tap('同意退货')
  await tap('确定')
  await see('店铺余额不足，请先充值')
  expect([refunds.get(103)!.state, shopBalance(shop).available]).toEqual([1, 0])

  changeShopBalance(shop, { kind: 'recharge', amount: 100_000, why: '余额充值' })
  await pause()
  await tap('同意退货')
  await tap('确定')
  await see('退款成功')
})

test('an agreement that met an expired login is not sent again without reading the state', async () => {
  const { tap, see, sentTo } = await detail(101)
  await tap('同意退货')
  nextShopCall('order/delayRefund', { code: 401 })
  await tap('确认')
  await isAt('login/login')
  agree(refunds.get(101)!)
  await logInAgain(4)
  await see('退款信息')
  expect(sentTo('order/delayRefund')).toHaveLength(1)
  expect(refunds.get(101)!.state).toBe(4)
})
