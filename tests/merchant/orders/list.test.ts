import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { onlineSummary, storeSummary } from '@/areas/merchant/orders/kinds'
import { orders } from '../../../sandbox/areas/order/orders'
import { isAt } from '../../support/address'
import { openApp, settle } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { longPress } from '../../support/longPress'
import { inOnlineShop, inStore, nextShopCall } from '../backOffice'
import { cards, tapIn } from '../../support/steps'

const tab = (name: string) => screen.findByRole('tab', { name: new RegExp(name) })

test.each([
  ['order/index', inOnlineShop, '2', { 待发货: 1, 已发货: 2, 已完成: 4, 已关闭: 5, 待支付: 0, 待评价: 3 }],
  ['store_order/orderList', inStore, '7', { 已完成: 4, 待支付: 2, 待消费: 1, 待评价: 3 }],
])('each tab of "%s" sends its own status and shows orders of that status', async (action, open, shop_id, tabs) => {
  const { sentTo } = await open('order/order')
  await cards(10)
  expect(sentTo(action)).toEqual([{ shop_id, page: '1', status: '6' }])
  for (const [label, status] of Object.entries(tabs)) {
    await user.click(await tab(label))
    await vi.waitFor(() => {
      const states = screen.getAllByRole('article').map(card => card.querySelector('strong')!.textContent.trim())
      expect(new Set(states)).toEqual(new Set([label]))
    })
    expect(sentTo(action).at(-1)).toEqual({ shop_id, page: '1', status: String(status) })
  }
})

test('the last tab that was chosen wins, and only it has a count', async () => {
  const { gone, see } = await inOnlineShop('order/order')
  await see('99+')
  const slow = holdReply('order/index')
  await user.click(await tab('已完成'))
  await slow.handled
  await gone('99+')
  await user.click(await tab('待支付'))
  const unpaid = orders.filter(order => order.shop === 2 && order.status === 0).length
  await cards(unpaid)
  await slow.deliver()
  await cards(unpaid)
  expect((await tab('待支付')).textContent).toBe(`待支付${unpaid}`)
})

test('a page that failed can be asked for again', async () => {
  const { scrollDown, tap, see } = await inOnlineShop('order/order')
  await see('上拉显示更多')
  nextShopCall('order/index', {})
  await scrollDown()
  await tap('加载失败，点击重试')
  await cards(20)
})

test('opened by its address without a current shop, it finds the shop first', async () => {
  const { sentTo } = await openApp('#/pages/business/order/order?index=1', { as: '13800000004' })
  await cards(10)
  expect(sentTo('order/index')).toEqual([{ shop_id: '2', page: '1', status: '1' }])
})

test('a closed order leaves the list, which stays on its tab', async () => {
  const { tap, see, gone, sentTo } = await inOnlineShop('order/order')
  await user.click(await tab('待支付'))
  await tap('订单号：CX730023002')
  await isAt('business/order/orderDetail1?order_id=3002&order_sn=CX730023002')
  await tap('关闭订单')
  await see('订单已关闭')
  await user.click(await see('关闭订单'))
  await isAt('business/order/order')
  await gone('订单号：CX730023002')
  expect(sentTo('order/closeOrder')).toEqual([{ order_sn: 'CX730023002' }])
  expect(sentTo('order/index').at(-1)!.status).toBe('0')
  expect((await tab('待支付')).getAttribute('aria-selected')).toBe('true')
})

test('a long press copies the number, and "查看物流" shows the parcel to the merchant', async () => {
  const { see, asked } = await inOnlineShop('order/order')
  await user.click(await tab('已发货'))
  const number = await see('订单号：CX730033003')
  expect(number.closest('article')!.textContent).toContain('佣金：12.80')
  await longPress(number)
  expect(asked).toContainEqual({ kind: 'copy', fields: { text: 'CX730033003' } })
  await tapIn(number.closest('article')!, '查看物流')
  await isAt('order/logistics?id=3003')
  await settle()
  expect(document.querySelector('.page:not(.under)')!.textContent).toContain('SF1073003003')
})

test('cards make do with what the host leaves out', () => {
  const online = { order_id: 1, order_sn: 'A', order_image: '', source: '', pay_amount: '1', share_amount: '0.50' }
  expect(onlineSummary({ ...online, status: 7, goods_count: 0, is_share: 0 })).toMatchObject({
    status: '7',
    count: 1,
    commission: undefined,
    offer: undefined,
  })
  expect(storeSummary({ so_id: 1, so_order_sn: 'A', so_status: 0, so_true_pay: '1', order_goods: null })).toMatchObject(
    { status: '待支付', picture: '', count: 1 },
  )
})
