import user from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { cashProgress } from '@/areas/promotion/redPacket/progress'
import { people, resetState } from '../../../sandbox'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { orders, type OrderRecord } from '../../../sandbox/areas/order/orders'
import { line, order } from '../../../sandbox/areas/order/seedOrder'
import { packetOf } from '../../../sandbox/areas/promotion/redPacket/amounts'
import { earlierFriendOrders, redPacketGoods } from '../../../sandbox/areas/promotion/redPacket/packets'
import { isAt } from '../../support/address'
import { openApp, pause, settle, shopper, toasts } from '../../support/app'
import { logInAgain } from '../../support/logInAgain'
import { loseReply, nextCall } from '../../support/presets'
import { gainOf, sentCards, veteran } from '../invitationSteps'
import { cardWith, tapOnCard } from '../../support/steps'

const { id, title } = goodsNamed('晴雨伞')
const packetPage = `#/pages/hbhl/hbhl?id=${id}`

test.each([
  ['57.00', '100.00', 57],
  ['33.33', '100.00', 33],
  ['12.50', '10.00', 125],
  ['5.00', '0.00', 0],
])('%s of %s are %i per cent', (has_amount, withdraw_base, percent) =>
  expect(cashProgress({ has_amount, withdraw_base })).toBe(percent),
)

test('the first packet is shown once, and the invitation carries the title from the list', async () => {
  const app = await openApp('#/pages/hbhl/goodsList', { as: shopper })
  await tapOnCard(title, '拆红包')
  await app.see('恭喜获得现金红包')
  await app.press('查看红包')
  await app.tap('邀请好友领现金')
  await vi.waitFor(() =>
    expect(sentCards(app)).toMatchObject([{ title, path: `/pages/tabBar/index?codeNew=rhl_goods-${id}-1` }]),
  )
  app.back()
  await pause()
  await tapOnCard(title, '拆红包')
  await app.see('满10.00可提现')
})

test('the joined goods open by themselves, and a word that was only typed is not searched for', async () => {
  const app = await openApp('#/pages/hbhl/goodsList', { as: veteran })
  await app.see('去提现')
  await app.see('仅差3.34元提现')
  await app.press('关闭')
  await app.type('商品名称', '曲奇')
  await app.scrollDown()
  await settle()
  await app.tap('搜索')
  await app.gone(title)
  expect(app.sentTo('goods/redbagHlIndex').map(({ page, keyword }) => page! + keyword)).toEqual(['1', '2', '1曲奇'])
  await user.click(await cardWith('曲奇'))
  await isAt(`hbhl/goodsDetails?id=${goodsNamed('黄油曲奇').id}`)
})

test('a refused share code is told only to whoever invites', async () => {
  const refuse = () => nextCall('share/url', { msg: '系统繁忙', times: 0 })
  const app = await openApp(packetPage, { as: shopper, prepare: refuse })
  await app.see('满10.00可提现')
  await settle()
  expect(toasts()).toEqual([])
  await app.tap('邀请好友领现金')
  await app.see('获取分享参数失败')
  expect(sentCards(app)).toEqual([])
})

test('a guest invites without a code and has nothing to withdraw', async () => {
  const app = await openApp(packetPage)
  await app.press('预计提现', 'tab')
  await app.tap('去邀请')
  await app.press('提现')
  await app.press('立即提现')
  await app.see('暂无可提现金额')
  expect(sentCards(app)).toMatchObject([{ title: '红包壕礼', path: `/pages/hbhl/goodsDetails?id=${id}` }])
  expect([...app.sentTo('share/url'), ...app.sentTo('goods_redbag_hl/withdraw')]).toEqual([])
})

test('a guest who logs in on the next page comes back to his own packet', async () => {
  const app = await openApp(packetPage)
  await app.press('现金记录', 'tab')
  await app.see('暂无数据')
  await app.tap('前往下单')
  await logInAgain(3)
  app.back()
  await app.press('立即提现')
  await app.see('确认提现到能量余额吗？')
  await app.gone('暂无数据')
})

test('a withdrawal reaches the balance, and the popup returns while more can be withdrawn', async () => {
  const big = { user: 3, goods: id, friend: 2, count: 20, isPaid: true, at: Date.now() }
  const app = await openApp(packetPage, { as: veteran, prepare: () => earlierFriendOrders.add(big) })
  await app.press('立即提现')
  await app.see('确认提现到能量余额吗？')
  await app.tap('确定')
  await app.see('提现成功')
  await vi.waitFor(() => expect(document.querySelector('.van-popup .price')?.textContent).toBe('￥34.00'))
  expect(gainOf(3)).toBe(5000)
  expect(JSON.parse(localStorage.moneyInfo).balance).toBe('570.00')
})

test('the withdrawal popup that the user has closed stays closed when the page returns', async () => {
  const app = await openApp(packetPage, { as: veteran })
  await app.press('关闭')
  await app.tap('前往下单')
  await isAt(`hbhl/goodsDetails?id=${id}`)
  earlierFriendOrders.add({ user: 3, goods: id, friend: 2, count: 20, isPaid: true, at: Date.now() })
  app.back()
  await settle()
  await app.gone(/^距离下次提现/)
})

test.each([
  ['at once', false],
  ['by the next tap', true],
])('after a lost reply to a withdrawal the amounts are read %s, and nothing more is sent', async (_, readFails) => {
  const app = await openApp(packetPage, { as: veteran })
  nextCall('goods_redbag_hl/withdraw', { does: 'noCode' })
  await app.press('立即提现')
  if (readFails) loseReply('goods_redbag_hl/home')
  await app.tap('确定')
  await app.see('网络异常，请检查网络')
  if (readFails) {
    await app.press('立即提现')
    await vi.waitFor(() => expect(document.querySelector('.van-popup .price')?.textContent).toBe('￥0.00'))
  }
  await app.press('立即提现')
  await app.see('暂无可提现金额')
  expect(app.sentTo('goods_redbag_hl/withdraw')).toHaveLength(1)
})

test('a ticker asks for its next page at its eleventh row', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const app = await openApp(packetPage, { as: veteran })
  await app.press('关闭')
  await app.press('现金记录', 'tab')
  await settle()
  const pages = () => app.sentTo('goods_redbag_hl/hasAmountIndex').map(({ page }) => page)
  await vi.advanceTimersByTimeAsync(7 * 3000)
  expect(pages()).toEqual(['1'])
  await vi.advanceTimersByTimeAsync(3 * 3000)
  await vi.waitFor(() => expect(pages()).toEqual(['1', '2']))
})

test.each<[string, number, OrderRecord['status'], string, number[]]>([
  ['paid', 2, 1, `rhl_goods-${id}-1`, [600, 0]],
  ['unpaid', 2, 0, `rhl_goods-${id}-1`, [0, 1]],
  ['refunded', 2, 5, `rhl_goods-${id}-1`, [0, 0]],
  ['the sharer’s own', 1, 1, `rhl_goods-${id}-1`, [0, 0]],
  ['from an ordinary share', 2, 1, `mall_goods-${id}-1`, [0, 0]],
])('the sandbox counts an order that is %s rightly', (_, buyer, status, shareCode, expected) => {
  resetState()
  orders.add(order(people.get(buyer)!, 2750, status, line(goodsNamed('晴雨伞'), 2), { shareCode }))
  const { collected, unpaid } = packetOf(1, redPacketGoods.get(id)!)
  expect([collected, unpaid.length]).toEqual(expected)
})
