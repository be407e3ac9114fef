import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import type { OrderRow } from '@/areas/order/api'
import { buttons, labelOf } from '@/areas/order/list/rows'
import type { PageOf } from '@/config/request'
import { deadline, orders, type OrderRecord } from '../../sandbox/areas/order/orders'
import { openApp, pause, restartApp, settle, shopper } from '../support/app'
import { changeReplyOnce } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { tapOnCard, typePassword } from '../support/steps'

/** Gives the shopper orders in exactly these states. They are told apart by their goods. */
async function openOrders(
  states: OrderRecord['status'][],
  query = {},
  route: 'order_list' | 'pay_details' = 'order_list',
) {
  const app = await openApp('#/pages/default-page/default', { as: shopper })
  const mine = orders.filter(({ id }) => id >= 1000 && id < 1000 + states.length)
  for (const order of orders.all) order.hidden = !mine.includes(order)
  mine.forEach((order, i) =>
    Object.assign(order, { status: states[i], madeAt: Date.now() - i * 1000, cash: 5000, freight: 0 }),
  )
  await app.see('页面正在维护中，敬请期待~')
  const { openPage, goBack } = await import('@/kit/pages')
  const { publish } = await import('@/kit/events')
  await openPage(`pages/order/${route}`, query)
  const pane = () => document.querySelector<HTMLElement>('.page:not(.under) .scroll[aria-hidden="false"]')!
  const title = (order: OrderRecord) => order.lines[0]!.goods.title
  const card = (order: OrderRecord) => vi.waitFor(() => within(pane()).getByText(title(order)).closest('article')!)
  return {
    ...app,
    openPage,
    goBack,
    publish,
    mine,
    card,
    turnTo: (tab: string) => user.click(screen.getByRole('tab', { name: tab })),
    /** Waits until the open tab lists these orders, from the top. */
    lists: (expected: (OrderRecord | undefined)[]) =>
      vi.waitFor(() => {
        const rows = [...pane().querySelectorAll('article')]
        expect(rows.map(row => mine.find(one => row.textContent!.includes(title(one))))).toEqual(expected)
      }),
    press: async (order: OrderRecord, name: string) =>
      user.click(within(await card(order)).getByRole('button', { name, hidden: true })),
    says: (order: OrderRecord, text: string) =>
      vi.waitFor(async () => expect((await card(order)).textContent).toContain(text)),
  }
}

const row = (more: Partial<OrderRow>) =>
  ({
    status: 0,
    refund_status: 0,
    is_under: 1,
    pay_type: 1,
    source: 'mall',
    is_delay: 0,
    is_refund: 0,
    ...more,
  }) as OrderRow

test.each<[string, Partial<OrderRow>]>([
  ['待付款', {}],
  ['已付款', { status: 1 }],
  ['待验证', { status: 1, pay_type: 3 }],
  ['卖家已发货', { status: 2, pay_type: 3 }],
  ['待验证', { status: 2, is_under: 2 }],
  ['退款中', { status: 2, is_under: 2, refund_status: 1 }],
  ['待评论', { status: 3, refund_status: 2 }],
  ['已完成', { status: 4 }],
  ['交易关闭', { status: 5 }],
  ['已删除', { status: 7 }],
])('a row reads %s: %o', (label, order) => expect(labelOf(row(order))).toBe(label))

test.each<[string, Partial<OrderRow>]>([
  ['修改地址 取消订单 [付款]', { can_update_address: 1 }],
  ['申请退款 催发货', { status: 1, is_refund: 1 }],
  ['申购信息 延长收货 查看物流 [确认收货]', { status: 2, can_update_address: 1, is_delay: 1, source: 'shengou' }],
  ['查看物流 [确认收货]', { status: 2, is_refund: 1, source: 'cloud_store_out' }],
  ['删除订单 查看物流 [评价]', { status: 3 }],
  ['查看物流', { status: 4, refund_status: 1 }],
  ['删除订单', { status: 5 }],
  ['[验证会员二维码]', { status: 1, is_under: 2 }],
  ['', { status: 2, is_under: 2, refund_status: 2 }],
])('a row offers "%s": %o', (offered, order) => {
  const shown = buttons.filter(({ when }) => when(row(order)))
  expect(shown.map(button => ('main' in button ? `[${button.text}]` : button.text)).join(' ')).toBe(offered)
})

describe('paying a row', () => {
  test('from the balance charges once, and the next payment shows the new balance', async () => {
    const { mine, press, tap, see, says, sentTo } = await openOrders([0, 0])
    await press(mine[0]!, '付款')
    await see('(520.00)')
    await tap('去支付')
    await typePassword()
    await see('已支付')
    await says(mine[0]!, '已付款')
    await press(mine[1]!, '付款')
    await see('(470.00)')
    expect(sentTo('order/orderPay')).toEqual([
      { pay_type: 'balance', method: 'app', main_orderid: '1000', table: 'order_info', pay_password: '111111' },
    ])
  })

  test.each([
    ['paid', undefined, undefined, '已付款'],
    ['given up', 'cancelled', '支付失败，请稍后再试', '待付款'],
    ['failed', 'failed', '支付失败，请稍后再试', '待付款'],
  ])('with WeChat Pay ending as "%s"', async (_, end, told, label) => {
    const { mine, press, tap, see, says, answers, sentTo } = await openOrders([0, 0])
    if (end) answers.pay = end
    await press(mine[0]!, '付款')
    await tap('微信付款')
    await tap('去支付')
    if (told) await see(told)
    await says(mine[0]!, label)
    await says(mine[1]!, '待付款')
    expect(sentTo('order/orderPay')).toEqual([
      { pay_type: 'wxpay', method: 'app', main_orderid: '1000', table: 'order_info' },
    ])
  })

  test('a second time and a cancellation ask first while the host hasn’t heard of the payment, also after a restart', async () => {
    const { mine, press, tap, see, gone, answers, sentTo } = await openOrders([0])
    answers.pay = () => 'paid' // the provider's word reaches the app before the host
    await press(mine[0]!, '付款')
    await tap('微信付款')
    await tap('去支付')
    await gone('去支付')
    await press(mine[0]!, '付款')
    await see('上次支付可能已经成功，仍要再次支付吗？')
    await tap('取消')
    await gone('再次支付')
    expect(sentTo('order/orderPay')).toHaveLength(1)
    await press(mine[0]!, '取消订单')
    await tap('暂不取消')
    await gone('暂不取消')
    expect(sentTo('order_operate/cancleOrder')).toEqual([])
    const restarted = await restartApp('#/pages/order/order_list')
    await press(mine[0]!, '付款')
    await restarted.see('上次支付可能已经成功，仍要再次支付吗？')
  })

  test('shows as soon as the host hears of it, although the phone has ended the app behind WeChat', async () => {
    const { mine, press, tap, says, answers } = await openOrders([0])
    answers.pay = () => new Promise(() => {})
    await press(mine[0]!, '付款')
    await tap('微信付款')
    await tap('去支付')
    await settle()
    await restartApp('#/pages/order/order_list')
    await says(mine[0]!, '待付款')
    mine[0]!.status = 1
    await says(mine[0]!, '已付款')
  })

  test('with a lost reply shows the real state and reports no failure', async () => {
    const { mine, press, tap, see, says } = await openOrders([0])
    nextCall('order/orderPay', { does: 'http500' })
    await press(mine[0]!, '付款')
    await tap('去支付')
    await typePassword()
    await see('没有收到支付结果，可能已经成功，请以订单状态为准')
    await says(mine[0]!, '已付款')
  })

  test('with points asks only for the password', async () => {
    const { mine, press, says, sentTo } = await openOrders([0])
    Object.assign(mine[0]!, { source: 'integral', points: 1200, cash: 0 })
    await says(mine[0]!, '1200积分')
    await press(mine[0]!, '付款')
    await typePassword()
    await says(mine[0]!, '已付款')
    expect(sentTo('order/canPayType')).toEqual([])
    expect(sentTo('order/orderPay')).toMatchObject([{ pay_type: 'zero' }])
  })
})

describe('the other buttons of a row', () => {
  test('cancelling leaves the service order with the same id in the list', async () => {
    const { gone, see } = await openApp('#/pages/order/order_list', {
      as: shopper,
      prepare() {
        for (const order of orders.all) order.hidden = ![1000, 2001, 2011].includes(order.id)
        orders.get(2011)!.id = 1000
      },
    })
    const goods = orders.get(1000)!.lines[0]!.goods.title
    await tapOnCard(goods, '取消订单')
    await gone(goods)
    await see('手作茶点与工夫茶体验')
  })

  test('cancelling acts at once and only once; a refusal keeps the row', async () => {
    const { mine, card, press, lists, see, sentTo } = await openOrders([0, 0])
    refuseOnce('order_operate/cancleOrder', '订单处理中')
    await press(mine[0]!, '取消订单')
    await see('订单处理中')
    await lists(mine)
    const reply = holdReply('order_operate/cancleOrder') // a loaded machine may take long over three clicks
    await user.tripleClick(within(await card(mine[0]!)).getByText('取消订单'))
    await reply.deliver()
    await lists([mine[1]])
    expect(sentTo('order_operate/cancleOrder')).toHaveLength(2)
  })

  test('a cancellation whose answer is lost is told before the next order can be cancelled', async () => {
    const { mine, press, lists, see, tap, gone, sentTo } = await openOrders([0, 0, 0], { status: 1 })
    loseReply('order_operate/cancleOrder')
    await press(mine[0]!, '取消订单')
    await see(/^刚才的操作可能已经成功/)
    await lists(mine.slice(1))
    await tap('知道了')
    await gone('知道了')
    expect(sentTo('order_operate/cancleOrder')).toHaveLength(1)
  })

  test('a shop can be reminded again, but not by an impatient tap', async () => {
    const { mine, press, see, sentTo } = await openOrders([1])
    const remind = () => press(mine[0]!, '催发货')
    const first = holdReply('order_operate/promptDelivery')
    await remind()
    await remind()
    await first.deliver()
    await see('催发货成功')
    await pause()
    await remind()
    await vi.waitFor(() => expect(sentTo('order_operate/promptDelivery')).toHaveLength(2))
  })

  test('deleting asks first', async () => {
    const { mine, press, tap, lists, sentTo } = await openOrders([4, 5])
    await press(mine[0]!, '删除订单')
    await tap('取消')
    await press(mine[1]!, '删除订单')
    await tap('确定')
    await lists([mine[0]])
    expect(sentTo('order_operate/delOrder')).toEqual([{ summary_id: '1001' }])
  })

  test.each(['answered', 'not answered'])('confirming receipt (%s) updates every tab', async answer => {
    const { mine, press, tap, turnTo, says, lists } = await openOrders([2, 2, 3])
    await says(mine[0]!, '卖家已发货')
    await turnTo('待评价')
    await lists([mine[2]])
    await turnTo('待收货')
    if (answer !== 'answered') nextCall('order_operate/confirmReceipt', { does: 'http500' })
    await press(mine[0]!, '确认收货')
    await tap('确定')
    await lists([mine[1]])
    await turnTo('待评价')
    await lists([mine[0], mine[2]])
  })

  test('a change reported by a row’s page affects only that row', async () => {
    const { mine, press, says, publish, see, goBack } = await openOrders([3, 3, 2])
    await press(mine[0]!, '评价')
    await see('发表评论')
    publish('update_status', true)
    await goBack()
    publish('update_status', true)
    await says(mine[0]!, '已完成')
    await says(mine[1]!, '待评论')
    await press(mine[2]!, '申请退款')
    await see('退款售后')
    publish('refund_status', true)
    await goBack()
    await says(mine[2]!, '退款中')
    await says(mine[1]!, '待评论')
  })

  test('nor does it affect a service order with the same id', async () => {
    const { mine, press, says, publish, see, turnTo, goBack } = await openOrders([3, 3])
    changeReplyOnce('order_operate/orderList', ({ data: [first, second], ...rest }: PageOf<OrderRow>) => ({
      ...rest,
      data: [first, { ...second, order_id: first!.order_id, table: 'service_order', is_under: 2 }],
    }))
    await turnTo('待评价')
    await press(mine[0]!, '评价')
    await see('发表评论')
    publish('update_status', true)
    nextCall('order_operate/orderList', { does: 'http500', times: 0 })
    await goBack()
    await says(mine[0]!, '已完成')
    await says(mine[1]!, '待评论')
  })
})

describe('tabs', () => {
  const asked = (sent: Record<string, string>[]) => sent.map(({ status, page }) => `${status}/${page}`).join(' ')

  test('keep their rows and paging, never load past the end, and start at the tab in the query', async () => {
    const { mine, lists, scrollDown, turnTo, sentTo } = await openOrders(Array(23).fill(2), { status: 3 })
    const shows = (count: number) => lists(mine.slice(0, count))
    await shows(10)
    await scrollDown()
    await shows(20)
    await turnTo('待付款')
    await turnTo('待收货')
    await shows(20)
    await scrollDown()
    await shows(23)
    await scrollDown()
    expect(asked(sentTo('order_operate/orderList'))).toBe('3/1 3/2 1/1 3/3')
  })

  test('a row of a later page is received without a jump to the first', async () => {
    const { mine, lists, press, tap, says, scrollDown, turnTo } = await openOrders(Array(23).fill(2))
    await lists(mine.slice(0, 10))
    await scrollDown()
    await lists(mine.slice(0, 20))
    await press(mine[15]!, '确认收货')
    await tap('确定')
    await says(mine[15]!, '待评论')
    await settle()
    await lists(mine.slice(0, 20))
    await turnTo('待评价')
    await lists([mine[15]])
    await turnTo('全部')
    await settle()
    await lists(mine.slice(0, 20))
  })

  test('tapped in quick succession each get their own rows, even from late replies', async () => {
    const { mine, lists, turnTo } = await openOrders([0, 1, 2], { status: 5 })
    const unpaid = holdReply('order_operate/orderList')
    await turnTo('待付款')
    await turnTo('待发货')
    await lists([mine[1]])
    await unpaid.deliver()
    await lists([mine[1]])
    await turnTo('待付款')
    await lists([mine[0]])
  })

  test('skip no order when rows are removed before the next page loads', async () => {
    const { mine, lists, press, scrollDown } = await openOrders(Array(12).fill(0), { status: 1 })
    await press(mine[0]!, '取消订单')
    await lists(mine.slice(1, 10))
    await scrollDown()
    await lists(mine.slice(1))
  })
})

describe('one order', () => {
  const open = { order_id: 1000, table: 'order_info' }

  test('is opened from the list, paid, and updates the list', async () => {
    const { mine, card, tap, see, gone, back, says, sentTo } = await openOrders([0])
    await user.click(await card(mine[0]!))
    await see('等待买家付款')
    await tap('付款')
    await tap('去支付')
    await typePassword()
    await see('支付成功')
    await see('买家已付款，等待卖家发货')
    await gone('付款')
    expect(sentTo('order/orderPay')).toHaveLength(1)
    back()
    await says(mine[0]!, '已付款')
  })

  test('is cancelled at once; a refusal changes nothing', async () => {
    const { tap, see, gone } = await openOrders([0], open, 'pay_details')
    refuseOnce('order_operate/cancleOrder', '订单处理中')
    await tap('取消订单')
    await see('订单处理中')
    await tap('取消订单')
    await see('交易关闭')
    await gone('付款')
  })

  test('is read again when its payment is refused', async () => {
    const { mine, openPage, see, tap } = await openOrders([0])
    await openPage('pages/order/pay_details', open)
    await see('等待买家付款')
    mine[0]!.status = 1
    await tap('付款')
    await see('订单已支付，请勿重复支付')
    await see('买家已付款，等待卖家发货')
  })

  test('closes when its payment deadline passes', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], shouldAdvanceTime: true })
    const { mine, openPage, see } = await openOrders([0])
    mine[0]!.madeAt += 60_000 - (deadline(mine[0]!) - Date.now())
    await openPage('pages/order/pay_details', open)
    await see(/^剩余付款时间: 00 : 0[01] : \d\d$/)
    await vi.advanceTimersByTimeAsync(63_000)
    await see('交易关闭')
  })

  test('that fails to load can be retried', async () => {
    const { openPage, see, tap } = await openOrders([1])
    nextCall('order_operate/orderDetail', { does: 'http500' })
    await openPage('pages/order/pay_details', open)
    await tap('重新加载')
    await see('买家已付款，等待卖家发货')
  })
})
