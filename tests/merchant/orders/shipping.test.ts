import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test } from 'vitest'
import type { OnlineOrderDetail } from '@/areas/merchant/orders/api'
import { shopAddresses } from '../../../sandbox/areas/merchant/addresses'
import { goods, skuName } from '../../../sandbox/areas/mall/goods'
import { fulfil, orders } from '../../../sandbox/areas/order/orders'
import { isAt } from '../../support/address'
import { pause, settle, toasts, type openApp } from '../../support/app'
import { changeReplyOnce } from '../../support/changeReply'
import { holdReply } from '../../support/holdReply'
import { logInAgain } from '../../support/logInAgain'
import { inOnlineShop, nextShopCall } from '../backOffice'
import { cards, tapIn } from '../../support/steps'

type App = Awaited<ReturnType<typeof openApp>>
const ship = 'order/ordersShipment'
const form = 'order/delivered?order_id=3001&order_sn=CX730013001'

/** The order has two lines, and a parcel holds one. */
const keepOneLine = () => void orders.get(3001)!.lines.splice(1)

async function fillParcel({ press }: App, parcel: HTMLElement, number: string, goods: RegExp) {
  await user.type(parcel.querySelector('input')!, number)
  await tapIn(parcel, /选择商品/)
  await press(goods, 'radio')
  await press('确定')
}

test('an order goes out from its card in two parcels, once', async () => {
  const app = await inOnlineShop('order/order?index=1')
  await tapIn((await app.see('订单号：CX730013001')).closest('article')!, '添加物流')
  await isAt(`business/${form}`)
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /古树普洱/)
  await app.tap('添加物流信息')
  const second = (await cards(2))[1]!
  await app.tap('发货')
  await app.see('物流信息不能为空')
  expect(app.sentTo(ship)).toEqual([])

  await fillParcel(app, second, '78900011122', /盖碗/)
  await tapIn(second, /物流公司/)
  await app.press('中通快递', 'radio')
  await app.tap('发货')
  await app.see('发货成功')
  await pause()
  for (const button of screen.queryAllByText('发货')) await user.click(button)
  await isAt('business/order/order?index=1')
  await app.gone('订单号：CX730013001')

  const { to, parcels } = orders.get(3001)!
  const common = {
    order_sn: 'CX730013001',
    phone: to.phone,
    destination: to.address,
    place: shopAddresses.get(1)!.address,
  }
  expect(app.sentTo(ship)).toMatchObject([
    {
      data: [
        { ...common, gl_express_name: '顺丰速运', wlnameIndex: 0, gl_order_goods_id: 300100 },
        { ...common, gl_express_name: '中通快递', wlnameIndex: 1, gl_order_goods_id: 300101 },
      ],
    },
  ])
  expect(parcels!.map(({ number }) => number)).toEqual(['SF100200300', '78900011122'])
  expect(app.sentTo('order/detail')).toHaveLength(2)
})

test('the parcels of two variants of one goods can be told apart', async () => {
  const withVariants = goods.find(({ skus }) => skus.length > 1)!
  const variants = withVariants.skus.slice(0, 2).map(sku => skuName({ goods: withVariants, sku }))
  const app = await inOnlineShop(form, () =>
    orders
      .get(3001)!
      .lines.forEach((line, index) => Object.assign(line, { goods: withVariants, sku: withVariants.skus[index] })),
  )
  await app.tap('添加物流信息')
  for (const [index, parcel] of (await cards(2)).entries()) {
    await fillParcel(app, parcel, '78900011122', new RegExp(variants[index]!))
    expect(parcel.textContent).toContain(variants[index])
  }
})

test('an address that the buyer changes meanwhile is shown before the parcel goes out', async () => {
  const app = await inOnlineShop(form, keepOneLine)
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /古树普洱/)
  orders.get(3001)!.to.address = '人民路88号'
  await app.tap('发货')
  await app.see('订单有变动，请核对后再发货')
  expect(app.sentTo(ship)).toEqual([])
  await app.tap('确定')
  await app.see('人民路88号')
  await app.tap('发货')
  await app.see('发货成功')
  expect(app.sentTo(ship)).toMatchObject([{ data: [{ destination: '人民路88号' }] }])
})

test('a parcel loses the goods that have left the order meanwhile', async () => {
  const app = await inOnlineShop(form)
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /古树普洱/)
  changeReplyOnce<OnlineOrderDetail>('order/detail', order => ({ ...order, goods_arr: order.goods_arr.slice(1) }))
  await app.tap('发货')
  await app.see('订单有变动，请核对后再发货')
  await app.tap('确定')
  await app.gone(/古树普洱/)
  await app.tap('发货')
  await app.see('物流信息不能为空')
  expect(app.sentTo(ship)).toEqual([])
})

test('a refusal keeps the form; after a lost reply the next tap finds the order shipped and sends nothing', async () => {
  const app = await inOnlineShop(form, keepOneLine)
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /古树普洱/)
  nextShopCall(ship, { msg: '单号有误' })
  await app.tap('发货')
  await app.see('单号有误')
  await pause()
  nextShopCall(ship, { does: 'http502' })
  await app.tap('发货')
  await app.see('网络异常，请检查网络')
  await pause()
  await app.tap('发货')
  await app.see('等待买家收货')
  expect(app.sentTo(ship)).toHaveLength(2)
})

test('without companies no parcel is added: the button asks for them again', async () => {
  const app = await inOnlineShop(form, () => nextShopCall('order/logisticsCompanyList', { times: 2 }))
  await app.tap('添加物流信息')
  await app.see('物流公司加载失败，请重试')
  await cards(0)
  await app.tap('添加物流信息')
  expect((await cards(1))[0]!.textContent).toContain('顺丰速运')
})

test('in a shop without a default address the form has no parcel yet, and its parcels have no place of dispatch', async () => {
  const app = await inOnlineShop(form, () => (shopAddresses.get(1)!.is_default = 2))
  await app.see('添加物流信息')
  await settle()
  await cards(0)
  await app.tap('添加物流信息')
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /古树普洱/)
  await app.tap('发货')
  await app.see('发货成功')
  expect(app.sentTo(ship)[0]!.data![0]).not.toHaveProperty('place')
})

test('the detail ships, follows the new status and extends the time for receiving', async () => {
  const app = await inOnlineShop('order/orderDetail1?order_id=3001&order_sn=CX730013001')
  await app.tap('去发货')
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /盖碗/)
  await app.tap('发货')
  await app.tap('延长收货时间')
  await app.see('是否延迟收货')
  await app.tap('确定')
  await app.see('已延长收货时间')
  expect(app.sentTo('order_operate/extendedReceipt')).toEqual([{ order_id: '3001', type: '1' }])
})

test('the form names a refund that the buyer has asked for', async () => {
  const app = await inOnlineShop('order/order?index=1', () => (orders.get(3001)!.refund = 1))
  await tapIn((await app.see('订单号：CX730013001')).closest('article')!, '添加物流')
  await isAt(`business/${form}`)
  await app.see('买家申请退款')
})

test('an outdated card opens no form for an order that a colleague has shipped', async () => {
  const app = await inOnlineShop('order/order?index=1')
  const card = (await app.see('订单号：CX730013001')).closest('article')!
  fulfil(orders.get(3001)!)
  await tapIn(card, '添加物流')
  await app.see('等待买家收货')
  await app.gone('订单号：CX730013001')
  await isAt('business/order/order?index=1')
})

test('after a reload, the form of an order that has gone out shows its status and cannot ship again', async () => {
  const app = await inOnlineShop(form, () => fulfil(orders.get(3001)!))
  await app.see('等待买家收货')
  await app.gone('发货')
})

test('the list under the form does not replace its toast', async () => {
  const app = await inOnlineShop('order/order?index=1', keepOneLine)
  await tapIn((await app.see('订单号：CX730013001')).closest('article')!, '添加物流')
  await isAt(`business/${form}`)
  await fillParcel(app, (await cards(1))[0]!, 'SF100200300', /古树普洱/)
  changeReplyOnce<{ data: unknown[] }>('order/index', page => ({ ...page, pages_count: page.data.length }))
  await app.tap('发货')
  await isAt('business/order/order?index=1')
  expect(toasts()).toEqual(['发货成功'])
})

test('taps before the companies are there send nothing and add no second parcel', async () => {
  const app = await inOnlineShop('order/orderDetail1?order_id=3001&order_sn=CX730013001')
  await app.see('去发货')
  const companies = holdReply('order/logisticsCompanyList')
  await app.tap('去发货')
  await app.tap('添加物流信息')
  await app.tap('发货')
  await companies.deliver()
  await app.see('包裹1')
  await settle()
  await cards(1)
  expect(app.sentTo(ship)).toEqual([])
})

test('the next user on this phone does not see the receiver that the form was handed', async () => {
  const app = await inOnlineShop('order/orderDetail1?order_id=3001&order_sn=CX730013001')
  await app.tap('去发货')
  await app.see('包裹1')
  await logInAgain(3, `#/pages/business/${form}`)
  await app.see('没有加载出来')
  await app.gone(orders.get(3001)!.to.address)
})
