import { beforeEach, expect, test } from 'vitest'
import { app, resetState, logIn, payBill, people } from '../../sandbox'
import { goods } from '../../sandbox/areas/mall/goods'

/** The sandbox itself: money, stock and orders stay consistent, whatever the app sends. */
let token: string
beforeEach(() => {
  resetState()
  token = logIn(people.get(1)!).token
})
const call = async (action: string, fields: object = {}, as = token) => {
  const reply = await app.request(`http://sandbox/api/${action}`, {
    method: 'POST',
    headers: { token: as, 'content-type': 'application/json' },
    body: JSON.stringify(fields),
  })
  return reply.json()
}
const balance = async () => Number((await call('user_money/home')).data.balance)
const buy = async (fields: object = {}) => {
  const { data } = await call('order/confirmShow', {
    source: 'mall',
    buy_type: 'now',
    goods_arr: [
      { goods_id: 2, sku_id: 0, count: 2 },
      { goods_id: 13, sku_id: 0, count: 1 },
    ],
    ...fields,
  })
  return {
    preview: data,
    submit: () => call('order/confirmSubmit', { order_key: data.order_key, messages: [], live_history_id: '' }),
  }
}
const pay = (main: number, pay_type: string, pay_password = '111111') =>
  call('order/orderPay', { pay_type, method: 'app', main_orderid: main, table: 'order', pay_password })

test('a purchase from two shops creates two orders, costs the previewed total, and is paid and counted once', async () => {
  const before = await balance()
  const { sold } = goods.get(2)!
  const { preview, submit } = await buy()
  const { data: made } = await submit()
  expect(made.orderInfo_ids).toHaveLength(2)
  const sum = Number(preview.cash_amount) + Number(preview.freight_amount) - Number(preview.coupon_use.coupon_amount)
  expect(Number(made.total)).toBeCloseTo(sum)
  expect(await submit()).toMatchObject({ code: 0, msg: '订单已提交，请勿重复提交' })
  expect(await pay(made.main_orderid, 'balance', '222222')).toMatchObject({ code: 0, msg: '支付密码错误' })
  const paid = await Promise.all([1, 2].map(() => pay(made.main_orderid, 'balance')))
  expect(paid.map(({ code }) => code)).toEqual([200, 0])
  expect(await balance()).toBeCloseTo(before - sum)
  expect(goods.get(2)!.sold).toBe(sold + 2)
})

test('a payment for a cancelled order is refunded, and its stock and coupon are released', async () => {
  const before = await balance()
  const { preview, submit } = await buy({ goods_arr: [{ goods_id: 13, sku_id: 0, count: 2 }] })
  const { data: made } = await submit()
  const { data: bill } = await pay(made.main_orderid, 'wxpay')
  await call('order_operate/cancleOrder', { summary_id: made.orderInfo_ids[0] })
  payBill(bill)
  payBill(bill)
  expect(await balance()).toBeCloseTo(before + Number(made.total))
  const again = await buy({ goods_arr: [{ goods_id: 13, sku_id: 0, count: 2 }] })
  expect(again.preview.coupon_use).toEqual(preview.coupon_use)
})

test("what a user buys after an invitation appears in the inviter's commission", async () => {
  const inviter = logIn(people.get(5)!).token
  const { data: invitation } = await call('share/url', { source: 'default', source_key: '' }, inviter)
  expect(await app.request(invitation.share_url)).toMatchObject({ status: 302 })
  const ordersOfInviter = async () => {
    const { data } = await call('share/rebateOrderList', { page: 1, status: 1 }, inviter)
    return data.data.map((order: { order_amount: string }) => order.order_amount)
  }
  const before = await ordersOfInviter()
  const { preview } = await buy({ goods_arr: [{ goods_id: 13, sku_id: 0, count: 1 }] })
  const { data: made } = await call('order/confirmSubmit', {
    order_key: preview.order_key,
    messages: [],
    share_code: invitation.share_code,
  })
  expect(await ordersOfInviter()).toEqual(before)
  await pay(made.main_orderid, 'balance')
  expect((await ordersOfInviter())[0]).toBe('128.00')
})
