import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import type { Preview, Purchase } from '@/areas/order/api'
import { totalOf } from '@/areas/order/checkout/price'
import { app as server, people } from '../../sandbox'
import { changeBalance } from '../../sandbox/core/money'
import { openApp, restartApp, shopper } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { logInAgain } from '../support/logInAgain'
import { nextCall, refuseOnce } from '../support/presets'
import { typePassword } from '../support/steps'

const [honey, grapes, tea] = [1, 2, 13]
const buy = (goods: number[], more: Partial<Purchase> & { address_id?: number } = {}) => ({
  source: 'mall',
  buy_type: 'now',
  goods_arr: goods.map(goods_id => ({ goods_id, sku_id: 0, count: 2 })),
  ...more,
})
const points = (goods: number, more = {}) =>
  buy([], { source: 'integral', goods_arr: [{ goods_id: goods, sku_id: 0, count: 1 }], ...more })

const press = (name: string) => user.click(screen.getAllByRole('button', { name }).find(one => !one.closest('.under'))!)

async function checkOut(purchase: object = buy([honey]), { as = shopper, stored = {}, query = '' } = {}) {
  const app = await openApp(`#/pages/order/confirmation_of_order${query}`, {
    as,
    stored: { orderGoodsArr: purchase, ...stored },
  })
  return {
    ...app,
    /** Taps the submit button once the total is shown. */
    submit: async (tap: 'click' | 'tripleClick' = 'click') => {
      await app.see(/^(合计|扣除库存)：/)
      await vi.waitFor(() => expect(document.querySelector('.figures.old')).toBeNull())
      await user[tap](await app.see('提交订单'))
    },
    at: (address: string | RegExp) => vi.waitFor(() => expect(decodeURIComponent(location.hash)).toMatch(address)),
  }
}
/** The buyer's balance at the host. */
async function balance() {
  const { token } = JSON.parse(localStorage.userinfo)
  const reply = await server.request('http://sandbox/api/user_money/home', { method: 'POST', headers: { token } })
  return Number((await reply.json()).data.balance)
}

test('a cart purchase from two shops charges the displayed total once, and the result leads to both orders', async () => {
  const { see, tap, submit, at, sentTo } = await checkOut(buy([grapes, tea], { buy_type: 'cart' }), {
    stored: { shareCodeNew: { code: 77 } },
    query: '?hid=7&goods_id=9',
  })
  const before = await balance()
  const { listen } = await import('@/kit/events')
  const cart = vi.fn()
  listen('update_list', cart)
  await see('阿岚茶室')
  await user.type(screen.getAllByPlaceholderText('在这里写下你的备注信息')[1]!, '要新茶')
  const [, total] = /¥([\d.]+)/.exec((await see(/^合计：/)).textContent)!
  await submit()
  await see('选择支付方式')
  expect(screen.getByRole('dialog').textContent).toContain(`¥ ${total}`)
  expect(cart).toBeCalledTimes(1)
  await tap('去支付')
  await typePassword()
  await see('支付成功')
  await at(/pay_result\?order_id=&table=order_info$/)
  expect(before - (await balance())).toBeCloseTo(Number(total))
  expect(sentTo('order/confirmSubmit')).toEqual([
    {
      order_key: expect.any(String),
      share_code: 77,
      messages: [
        { shop_id: 1, message: '' },
        { shop_id: 2, message: '要新茶' },
      ],
      live_history_id: '7',
    },
  ])
  await tap('查看订单')
  await at(/order_list\?status=2$/)
})

const far = { address_id: 21 }
test.each<[string, object, string | RegExp, string?]>([
  ['no address, before the missing points', points(56), '请先选择收货地址', '13800000006'],
  ['an address that can’t be delivered to', buy([grapes], far), '当前地址不支持配送'],
  ['too few points', points(56, { goods_arr: [{ goods_id: 56, sku_id: 0, count: 9 }] }), '剩余积分不足，请先充值？'],
  ['goods that the tutor sells', buy([66], { source: 'daili' }), /此为业务合伙人专区商品，请联系\s【周小满】/],
])('no order is made with %s', async (_, purchase, said, as = shopper) => {
  const { see, submit, sentTo } = await checkOut(purchase, { as })
  await submit()
  await see(said)
  expect(sentTo('order/confirmSubmit')).toEqual([])
})

test('points that arrive after the buyer has returned from buying them are not missed again', async () => {
  const { see, tap, submit } = await checkOut(points(56, { goods_arr: [{ goods_id: 56, sku_id: 0, count: 9 }] }))
  await submit()
  await see('剩余积分不足，请先充值？')
  await tap('取消')
  changeBalance(people.get(1)!, 'points', 99_999, '积分充值')
  await submit()
  await see('请输入支付密码')
})

test.each([
  ['are sold out', 7, '确定'],
  ['only the tutor sells', 66, '暂时不用'],
])('with goods that %s the checkout closes', async (_, goods, button) => {
  const { tap, at } = await checkOut(buy([goods]))
  await tap(button)
  await at('tabBar/index')
})

test('choosing another coupon, or none, changes the total', async () => {
  const { see, tap, sentTo } = await checkOut(buy([honey]))
  const sum = async () => Number(/¥([\d.]+)/.exec((await see(/^合计：/)).textContent)![1])
  for (const [mark, off] of [
    ['新人立减5元', 5],
    ['新人立减5元', 0],
  ] as const) {
    await user.click(await see(/^福利券：/))
    await tap(mark)
    await tap('确定')
    await vi.waitFor(async () => expect(await sum()).toBeCloseTo(119.8 - off))
  }
  expect(sentTo('order/confirmShow').map(sent => sent.coupon_user_id)).toEqual([undefined, 2, 0])
})

test('after a refusal the next try orders from a new preview', async () => {
  const { see, submit, sentTo } = await checkOut()
  refuseOnce('order/confirmSubmit', '福利券已使用，请重新选择')
  await submit()
  await see('福利券已使用，请重新选择')
  await vi.waitFor(() => expect(sentTo('order/confirmShow')).toHaveLength(2))
  await submit()
  await see('选择支付方式')
  const [refused, accepted] = sentTo('order/confirmSubmit')
  expect(accepted!.order_key).not.toBe(refused!.order_key)
})

test('no order is submitted while the preview is loading or has failed', async () => {
  const { see, tap, sentTo, type } = await checkOut()
  await see('小满农场')
  await type('在这里写下你的备注信息', '放门口')
  const preview = holdReply('order/confirmShow')
  await user.click(screen.getByRole('switch'))
  await tap('提交订单')
  await see('点太快了，请休息一下')
  await preview.deliver()
  await see(/^扣除库存：/)
  nextCall('order/confirmShow', { does: 'text' })
  await user.click(screen.getByRole('switch'))
  await see('订单信息获取失败，点击重试')
  await tap('提交订单')
  await see('订单信息获取失败，请返回重试')
  await tap('订单信息获取失败，点击重试')
  await see(/^合计：/)
  expect(screen.getByDisplayValue('放门口')).toBeTruthy()
  expect(sentTo('order/confirmSubmit')).toEqual([])
})

test('a non-partner is sent to the tutor, or takes the goods from their own warehouse', async () => {
  const { see, tap, type, asked, submit, at, sentTo } = await checkOut(
    buy([], { source: 'daili', goods_arr: [{ goods_id: 64, sku_id: 0, count: 2 }] }),
  )
  await tap('立即联系')
  await vi.waitFor(() => expect(asked).toContainEqual({ kind: 'call', fields: { number: '13800000003' } }))
  await tap('暂时不用')
  await user.click(screen.getByRole('switch'))
  await type('在这里写下你的备注信息', '放门口')
  await submit()
  await see('云仓发货')
  await typePassword()
  await see('发货成功')
  await at(/pay_result\?cloud_store_id=15&table=order_info$/)
  expect(sentTo('cloud_store/deliver').at(-1)).toMatchObject({
    goods_count: '2',
    receive_name: '周小满',
    receive_message: '放门口',
  })
  expect(sentTo('order/confirmSubmit')).toEqual([])
})

test('the tutor’s name follows when it comes late', async () => {
  const { see } = await checkOut(buy([66], { source: 'daili' }))
  const community = holdReply('share_stat/home')
  await see(/【澄岫客服】/)
  await community.deliver()
  await see(/【周小满】/)
})

test('the built-in service number is called when the host names neither a tutor nor a number', async () => {
  const { see, tap, asked } = await openApp('#/pages/order/confirmation_of_order', {
    as: shopper,
    stored: { orderGoodsArr: buy([66], { source: 'daili' }) },
    prepare() {
      nextCall('share_stat/home')
      nextCall('common/contactUs')
    },
  })
  await see(/【澄岫客服】/)
  await tap('立即联系')
  await vi.waitFor(() => expect(asked).toContainEqual({ kind: 'call', fields: { number: '13800000000' } }))
})

type App = Awaited<ReturnType<typeof checkOut>>
const byWechat = async ({ tap }: App) => {
  await tap('微信付款')
  await tap('去支付')
}
const order = 'order_id=\\d+&table=order_info'
test.each<[string, (app: App) => unknown, string]>([
  ['closed', () => press('关闭'), `pay_details\\?${order}$`],
  ['paid at the provider', byWechat, `pay_result\\?${order}&gid=1$`],
  ['cancelled at the provider', app => ((app.answers.pay = 'cancelled'), byWechat(app)), `pay_details\\?${order}$`],
  ['lost', app => (nextCall('order/orderPay', { does: 'text' }), byWechat(app)), `pay_details\\?${order}$`],
  [
    'answered without a code',
    app => (nextCall('order/orderPay', { does: 'noCode' }), byWechat(app)),
    `pay_details\\?${order}$`,
  ],
])('a payment that is %s leads to the page for the order’s state', async (_, end, target) => {
  const app = await checkOut()
  await app.submit()
  await app.see('选择支付方式')
  await end(app)
  await app.at(new RegExp(target))
  expect(app.sentTo('order/confirmSubmit')).toHaveLength(1)
})

test('with goods of two shops, whatever ends the payment leads to where both orders can be paid', async () => {
  const { submit, see, tap, at } = await checkOut(buy([grapes, tea]))
  await submit()
  await see('选择支付方式')
  await press('关闭')
  await at(/order_list\?status=1$/)
  for (const goods of ['阳光青提 2斤装 顺丰冷链', '雨前云雾绿茶 125g 头采嫩芽']) await see(goods)

  const again = await checkOut(buy([29, 30, 31]))
  await again.submit()
  await tap('能量余额')
  await tap('去充值')
  await at(/invest\?num=[\d.]+&oid=$/)
  await press('返回')
  await at(/order_list\?status=1$/)
})

test('a low balance leads to the top-up, and from there to the order', async () => {
  const { submit, tap, at } = await checkOut(buy([35]))
  await submit()
  await tap('能量余额')
  await tap('去充值')
  await at(/invest\?num=[\d.]+&oid=\d+$/)
})

test('a top-up that the host hears of while the checkout or the payment sheet is open counts at once', async () => {
  const { see, submit } = await checkOut(buy([35]))
  await see(/^合计：/)
  const { readNews } = await import('@/common/data/current')
  changeBalance(people.get(1)!, 'balance', 10_000_000, '能量充值')
  readNews()
  await submit()
  await see('(100520.00)')
  changeBalance(people.get(1)!, 'balance', 100, '能量充值')
  readNews()
  await see('(100521.00)')
})

test('without fresh balances the payment sheet opens with those of the order', async () => {
  const { submit, see } = await checkOut()
  holdReply('user_money/home')
  await submit()
  await see('(520.00)')
  await screen.findByRole('radio', { name: /能量余额/, checked: true })
})

test('an order whose payment doesn’t start is paid later, and is neither created again nor changed', async () => {
  const { see, tap, submit, sentTo } = await checkOut()
  nextCall('order/canPayType', { does: 'code', msg: '系统繁忙' })
  await submit()
  await see('系统繁忙')
  const previews = sentTo('order/confirmShow').length
  await user.click(screen.getByRole('switch'))
  document.dispatchEvent(new Event('visibilitychange'))
  await tap('继续支付')
  await tap('去支付')
  await typePassword()
  await see('支付成功')
  expect(sentTo('order/confirmSubmit')).toHaveLength(1)
  expect(sentTo('order/confirmShow')).toHaveLength(previews)
})

test('a restart during the payment leads to the order, and makes no other one', async () => {
  const { see, submit } = await checkOut()
  await submit()
  await see('去支付')
  const app = await restartApp()
  await app.see('等待买家付款')
  expect(app.sentTo('order/confirmSubmit')).toEqual([])
})

test.each(['text', 'http502', 'noCode', 'noData', 'noTotal'] as const)(
  'a submit whose answer is lost (%s) leads to the unpaid orders and is never repeated',
  async does => {
    const { see, submit, at, sentTo } = await checkOut()
    if (does === 'noData') changeReplyOnce('order/confirmSubmit', () => null)
    else if (does === 'noTotal') changeReplyOnce('order/confirmSubmit', (data: object) => ({ ...data, total: '' }))
    else nextCall('order/confirmSubmit', { does })
    await submit('tripleClick')
    await see('网络异常，请检查网络')
    await at(/order_list\?status=1$/)
    expect(sentTo('order/confirmSubmit')).toHaveLength(1)
  },
)

test.each([
  ['exists', undefined, /pay_details\?order_id=\d+&table=order_info$/],
  ['may exist', 'text', /order_list\?status=1$/],
] as const)(
  'after a restart, a purchase whose order %s opens it instead of creating another',
  async (_, does, target) => {
    const { submit, see, at } = await checkOut()
    if (does) nextCall('order/confirmSubmit', { does })
    await submit()
    await see(does ? '我的订单' : '选择支付方式')
    const { sentTo } = await checkOut(JSON.parse(localStorage.orderGoodsArr))
    await at(target)
    expect(sentTo('order/confirmShow')).toEqual([])
  },
)

test.each([
  ['before the login leads back to the checkout', false, /confirmation_of_order$/],
  ['after it to the unpaid orders, since the order has gone out again', true, /order_list\?status=1$/],
])('of two restarts around a login, one %s', async (_, isLoggedIn, target) => {
  const { see, submit, at } = await checkOut()
  const checkout = location.hash
  nextCall('order/confirmSubmit', { code: 401 })
  await submit()
  await see('一键注册/登录')
  if (isLoggedIn) {
    const resent = holdReply('order/confirmSubmit')
    await logInAgain(1)
    await resent.handled
  }
  await restartApp(checkout)
  if (!isLoggedIn) await logInAgain(1)
  await see(isLoggedIn ? '我的订单' : '提交订单')
  await at(target)
})

test('closing the login that the payment asks for also leaves the checkout', async () => {
  const { submit, see, tap, at } = await checkOut()
  await submit()
  await see('选择支付方式')
  nextCall('order/orderPay', { code: 401 })
  await tap('去支付')
  await typePassword()
  await see('一键注册/登录')
  await press('关闭')
  await at('tabBar/index')
})

test('the buyer’s message and another address outlast the app', async () => {
  const { see, type, tap, submit } = await checkOut()
  await see('小满农场')
  await type('在这里写下你的备注信息', '放门口')
  await tap('周小满')
  await see('我的收货地址')
  await tap('周爸爸')
  await see('确认订单')
  await see('周爸爸')
  const { sentTo } = await restartApp()
  await see('周爸爸')
  await submit()
  await see('选择支付方式')
  expect(sentTo('order/confirmSubmit')[0]!.messages).toEqual([{ shop_id: 1, message: '放门口' }])
})

test('a points order costs points, and the keypad shows them', async () => {
  const { see, submit } = await checkOut(points(62))
  await submit()
  await see('请输入支付密码')
  expect(screen.getByRole('dialog').textContent).toMatch(/2200\s*支付方式积分/)
  await typePassword()
  await see('支付成功')
})

test.each([null, {}, { source: 'mall', goods_arr: [] }])(
  'with %j as the purchase, no preview is requested',
  async purchase => {
    const { see, sentTo } = await checkOut(purchase as object)
    await see('还没有要结算的商品')
    expect(sentTo('order/confirmShow')).toEqual([])
  },
)

test.each([
  [1, 1, '90.00'],
  [1, 0, '110.00'],
  [0, 1, '110.00'],
] as const)('a coupon of 20 on 100 plus 10 freight (usable: %i, used: %i) totals %s', (can, have, total) => {
  const coupon_use = { coupon_amount: '20', can_use_coupon: can, have_use_count: have }
  expect(totalOf({ cash_amount: '100', freight_amount: 10, coupon_use } as Preview)).toBe(total)
})

test.each([
  ['id=5&table=order&gid=1', '支付成功', 'pay_details?order_id=5&table=order'],
  ['order_id=5&table=service_order&type=1', '支付成功', 'orderDetail?order_id=5&table=service_order'],
  ['type=1&cloud_store_id=9', '发货成功', 'outList?hid=9'],
])('the result for %s says %s and leads to %s', async (query, title, target) => {
  const { see, tap } = await openApp(`#/pages/order/pay_result?${query}`, { as: shopper })
  await see(title)
  await tap('查看订单')
  await vi.waitFor(() => expect(location.hash).toContain(target))
})
