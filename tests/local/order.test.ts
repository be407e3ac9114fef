import user from '@testing-library/user-event'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { payBill } from '../../sandbox'
import { services } from '../../sandbox/areas/local/services'
import { coupons } from '../../sandbox/areas/order/coupons'
import { orders, toPay } from '../../sandbox/areas/order/orders'
import { shownTexts } from '../mall/storefront'
import { isAt } from '../support/address'
import { openApp, pause, restartApp, settle, shopper, toasts } from '../support/app'
import { owned } from '../support/balances'
import { holdReply } from '../support/holdReply'
import { logInAgain } from '../support/logInAgain'
import { loseReply, nextCall, refuseOnce } from '../support/presets'

type App = Awaited<ReturnType<typeof openApp>>
const commitService = 'nearby_order/nearByCommitOrder'
const commitBill = 'nearby_order/goPayBillCommitOrder'

/** The seeded orders end below 6000. */
const newOrders = () => orders.filter(({ id }) => id >= 6000)
const orderPage = 'order/orderDetail?order_id=6000&table=service_order'
const resultPage = 'order/pay_result?order_id=6000&table=service_order&type=1'
const balances = () => (['points', 'lucky'] as const).map(currency => owned(1, currency))

const openConfirmation = (id = 9001, options = {}) =>
  openApp(`#/pages/around/confirm_order?goods_id=${id}&num=1`, { as: shopper, ...options })
async function typeBill(amount: string) {
  const field = await vi.waitFor(() => document.querySelector('input[inputmode="decimal"]') ?? expect.fail())
  await user.clear(field)
  await user.type(field, amount)
}
async function openBill(amount = '88.5') {
  const app = await openApp('#/pages/around/check?id=7&name=茶室', { as: shopper })
  await typeBill(amount)
  return app
}
async function payOnSheet({ see, press }: App) {
  await see('选择支付方式')
  await press('去支付')
}

describe('a service', () => {
  test("is found in the mall's search and paid online with coupon, points and lucky bags", async () => {
    const app = await openApp('#/pages/seach/seach?keyword=苍山下午茶&source=2&searchtype=2', { as: shopper })
    await app.press('查看商品')
    await app.press('增加')
    await app.see('原价：320')
    await app.tap('生成订单')
    await app.see('会员85折')
    await app.see('¥140.8')
    await app.tap('会员85折')
    await app.tap('满199减30')
    await app.see('¥149.2')
    await app.press('福包：', 'switch')
    await app.see('¥200.4')
    await app.press('福包：', 'switch')
    await app.tap('去支付')
    await payOnSheet(app)
    await isAt(resultPage)
    expect(app.sentTo(commitService)).toEqual([
      { goods_id: '9001', num: '2', coupon_id: '1', is_points: '1', is_fubao: '1', pay_type: '1', phone: '' },
    ])
    expect(app.sentTo('order/orderPay')).toEqual([
      { pay_type: 'wxpay', method: 'app', main_orderid: '6000', table: 'service_order' },
    ])
    expect(newOrders().map(order => [order.status, toPay(order)])).toEqual([[1, 14920]])
    expect(balances()).toEqual([3000 - 2560, 6000 - 5120])
  })

  test('to be paid in the shop pays nothing, and its cancellation gives everything back', async () => {
    const app = await openConfirmation()
    await app.tap('在线支付')
    await app.tap('到店支付')
    await app.tap('确定')
    await isAt(orderPage)
    await app.see('待验证')
    expect(balances()).toEqual([3000 - 1280, 6000 - 2560])
    await app.tap('取消订单')
    await app.see('已关闭')
    expect(app.sentTo('order/orderPay')).toEqual([])
    expect([...balances(), coupons.get(3)!.used, services.get(9001)!.skus[0]!.stock]).toEqual([3000, 6000, false, 99])
  })

  test('with nothing left to pay needs neither the sheet nor a password', async () => {
    const app = await openConfirmation(9003)
    await app.tap('新人立减5元')
    await app.tap('满199减30')
    await app.see('不满足使用条件，请选择其他优惠券')
    await app.press('关闭')
    await app.tap('去支付')
    await isAt(resultPage)
    expect(app.sentTo('order/orderPay')).toMatchObject([{ pay_type: 'zero' }])
  })

  test("can't be committed before its prices are there", async () => {
    const app = await openConfirmation(9001, { prepare: () => refuseOnce('nearby_order/nearByConfirmOrder', '繁忙') })
    await app.see('重新加载')
    expect(shownTexts('去支付')).toEqual([])
    await app.tap('重新加载')
    await app.see('去支付')
  })

  test('can be ordered without a coupon that was used on another phone meanwhile', async () => {
    const app = await openConfirmation()
    await app.see('会员85折')
    coupons.get(3)!.used = true
    await app.tap('去支付')
    await app.see('优惠券不可用')
    await app.gone('会员85折')
    await pause()
    await app.tap('去支付')
    await app.see('选择支付方式')
  })

  test('has fixed terms once its order exists', async () => {
    const app = await openConfirmation()
    refuseOnce('order/orderPay', '通道维护')
    await app.tap('去支付')
    await payOnSheet(app)
    await app.see('通道维护')
    for (const text of ['在线支付', '会员85折']) expect((await app.see(text)).closest('button')!.disabled).toBe(true)
    expect(document.querySelectorAll('.van-switch--disabled')).toHaveLength(2)
  })

  test('to be paid in the shop is looked for among all orders after a lost commit', async () => {
    const app = await openConfirmation()
    loseReply(commitService)
    await app.tap('在线支付')
    await app.tap('到店支付')
    await app.tap('确定')
    await isAt('order/order_list')
  })

  test.each([
    [{ id: 2011 }, 'order/orderDetail?order_id=2011&table=service_order'],
    [{}, 'order/order_list?status=1'],
  ])('a reload during the commit %j leads to %s', async (underway, page) => {
    const query = JSON.stringify({ goods_id: '9001', num: '1' })
    await openConfirmation(9001, { stored: { localOrderUnderway: { query, at: Date.now(), ...underway } } })
    await isAt(page)
    await vi.waitFor(() => expect(localStorage.getItem('localOrderUnderway')).toBeNull())
  })

  test("a reload doesn't lead to an order that an earlier visit or another user left on record", async () => {
    const query = JSON.stringify({ goods_id: '9001', num: '1' })
    const stored = { localOrderUnderway: { query, id: 2011 } }
    const { tap, see } = await openApp('#/pages/around/goodsInfo?id=9001', { as: shopper, stored })
    await tap('生成订单')
    await see('去支付')
    expect(localStorage.getItem('localOrderUnderway')).toBeNull()
  })

  test('bought again from an order appears in the order list below', async () => {
    const app = await openApp('#/pages/order/order_list?status=1', { as: shopper })
    await app.see('手作茶点与工夫茶体验')
    await (await import('@/kit/pages')).openPage('pages/around/confirm_order', { goods_id: 9001, num: 1 })
    await app.tap('去支付')
    await app.see('选择支付方式')
    await app.press('关闭')
    await isAt(orderPage)
    app.back()
    await isAt('order/order_list?status=1')
    await app.see('苍山下午茶双人套餐')
  })

  test('takes only a whole quantity within the stock, and totals it in cents', async () => {
    const { press, see, type, tap } = await openApp('#/pages/around/goodsInfo?id=9008')
    for (const [typed, shown] of [
      ['1.5', '输入有误'],
      ['100', '库存不足'],
      ['3', '3.45'],
    ] as const) {
      await press('输入数量')
      await type('1', typed)
      await tap('确定')
      await see(shown)
    }
  })

  test('without contents or rules still shows its remark', async () => {
    const { see, gone } = await openApp('#/pages/around/goodsInfo?id=9003', {
      prepare: () => Object.assign(services.get(9003)!, { remark: '<p>仅限工作日</p>', rules: [] }),
    })
    await see('仅限工作日')
    await gone('使用规则')
  })

  test.each([0, -1])('with a stock of %i costs nothing, and the order page says why it has none', async stock => {
    const { tap, see } = await openApp('#/pages/around/goodsInfo?id=9006', {
      as: shopper,
      prepare: () => (services.get(9006)!.skus[0]!.stock = stock),
    })
    await see('原价：0')
    await tap('生成订单')
    await isAt('around/confirm_order?goods_id=9006&num=0')
    await see('库存不足')
    expect(toasts()).toEqual([])
  })
})

describe('a bill', () => {
  test('is checked, and paid with the amount that the host asks for', async () => {
    const app = await openBill('012')
    await app.tap('立即支付')
    await app.see('请填写正确的消费总额')
    await typeBill('100')
    await app.tap('立即支付')
    await app.see('95.00')
    await payOnSheet(app)
    await isAt(resultPage)
    expect(app.sentTo(commitBill)).toEqual([{ total: '100', shop_id: '7' }])
    expect(newOrders()).toMatchObject([{ status: 3 }])
  })

  test('of another amount is another bill', async () => {
    const app = await openBill()
    refuseOnce('order/orderPay', '通道维护')
    await app.tap('立即支付')
    await payOnSheet(app)
    await app.see('通道维护')
    await typeBill('0')
    await pause()
    await app.tap('立即支付')
    await isAt(resultPage.replace('6000', '6001'))
  })

  test("that wasn't paid in the payment window says so over its order", async () => {
    const app = await openBill()
    app.answers.pay = 'cancelled'
    await app.tap('立即支付')
    await payOnSheet(app)
    await isAt(orderPage)
    await app.see('支付未完成')
  })
})

test('a bill whose payment was cancelled is paid from its order, without a second bill', async () => {
  const app = await openBill('12')
  const { pay } = app.answers
  app.answers.pay = 'cancelled'
  await app.tap('立即支付')
  await payOnSheet(app)
  await isAt(orderPage)
  await app.tap('确定')
  app.answers.pay = pay
  await app.tap('付款')
  await app.tap('微信付款')
  await app.tap('去支付')
  await app.gone('未支付')
  await app.gone('付款')
  expect(newOrders()).toMatchObject([{ status: 3 }])
})

test('a bill that waited for a login as the phone ended the app is committed without a question', async () => {
  const app = await openBill('12')
  const page = location.hash
  nextCall(commitBill, { code: 401 })
  await app.tap('立即支付')
  await app.see('一键注册/登录')
  const restarted = await restartApp(page)
  await logInAgain(1)
  await typeBill('12')
  await restarted.tap('立即支付')
  await restarted.see('选择支付方式')
  expect(newOrders()).toHaveLength(1)
})

test('a bill during whose payment the phone ended the app is not paid again without a question', async () => {
  const shop = '#/pages/around/index?id=7'
  async function commitFrom({ tap }: Pick<App, 'tap'>) {
    await tap('店内买单')
    await typeBill('12')
    await tap('立即支付')
  }
  const app = await openApp(shop, { as: shopper })
  app.answers.pay = ({ order }: { order: string }) => new Promise(() => payBill(order))
  await commitFrom(app)
  await payOnSheet(app)
  await vi.waitFor(() => expect(app.asked.at(-1)!.kind).toBe('pay'))

  const restarted = await restartApp(shop)
  await commitFrom(restarted)
  await restarted.see('上次支付可能已经成功，仍要再次支付吗？')
  await restarted.tap('取消')
  await isAt(orderPage)
  expect(newOrders()).toHaveLength(1)
})

describe.each([
  ['a service', () => openConfirmation(), '去支付', commitService],
  ['a bill', () => openBill(), '立即支付', commitBill],
])('one purchase of %s makes one order', (_, open, button, commit) => {
  async function refusedPayment() {
    const app = await open()
    refuseOnce('order/orderPay', '')
    await app.tap(button)
    await payOnSheet(app)
    await app.see('未知错误')
    await app.gone('选择支付方式')
    await pause()
    return app
  }

  test('after a refused payment the button pays that order', async () => {
    const app = await refusedPayment()
    await app.tap(button)
    await payOnSheet(app)
    await isAt(resultPage)
    expect(newOrders()).toHaveLength(1)
  })

  test('after a refused payment the way back leads to that order', async () => {
    ;(await refusedPayment()).back()
    await isAt(orderPage)
  })

  test('impatient taps commit once, and a closed sheet leads to the unpaid order', async () => {
    const app = await open()
    const target = await app.see(button)
    const reply = holdReply(commit)
    await app.tap(button)
    await pause()
    await user.click(target)
    await reply.deliver()
    await app.see('选择支付方式')
    expect(JSON.parse(localStorage.getItem('localOrderUnderway')!).id).toBe(6000)
    await app.press('关闭')
    await isAt(orderPage)
    await app.see('未支付')
    expect(newOrders()).toHaveLength(1)
  })

  test.each(['http502', 'noCode'] as const)('a commit answered by %s leads to the unpaid orders', async does => {
    const app = await open()
    nextCall(commit, { does })
    await app.tap(button)
    await app.see('网络异常，请检查网络')
    await isAt('order/order_list?status=1')
    expect(newOrders()).toHaveLength(1)
  })

  test('a payment without an answer blames the network and leads to the order', async () => {
    const app = await open()
    loseReply('order/orderPay')
    await app.tap(button)
    await payOnSheet(app)
    await app.see('网络异常，请检查网络')
    await isAt(orderPage)
    await settle()
    expect(shownTexts('支付未完成')).toEqual([])
  })

  test('a commit that never left or was refused can be repeated', async () => {
    const app = await open()
    await app.see(button)
    const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    onTestFinished(() => online.mockRestore())
    await app.tap(button)
    await app.see('网络异常，请检查网络')
    online.mockReturnValue(true)
    refuseOnce(commit, '')
    await app.tap(button)
    await app.see('发生未知错误')
    await pause()
    await app.tap(button)
    await app.see('选择支付方式')
    expect(newOrders()).toHaveLength(1)
  })
})
