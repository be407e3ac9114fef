import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { tickets } from '../../sandbox/areas/activity/tickets/table'
import { catalogued } from '../../sandbox/areas/mall/goods'
import { reject, refunds } from '../../sandbox/areas/order/refund/refunds'
import { buyingGroups } from '../../sandbox/areas/promotion/groupBuy/groups'
import { outings, outingSignUps } from '../../sandbox/areas/spread/outings'
import { openApp, settle, shopper } from '../support/app'
import { logInAsShopper } from '../mall/storefront'
import { refuseOnce } from '../support/presets'

const signUpForOuting = (outing: number) =>
  outingSignUps.add({ outing, user: 1, name: '阿岚', mobile: '13800000001', checkIn: 3, checkOut: 3 })
const openRefund = () => openApp('#/pages/template/afterService/afterDetail?or_id=1', { as: shopper })
const cover = async () => (await import('@/kit/pages')).openPage('pages/template/contact/contact')

test.each([
  {
    what: 'a refund that the shop has refused',
    page: 'template/afterService/afterDetail?or_id=1',
    before: '等待商家处理',
    change: () => reject(refunds.get(1)!, '快件已在派送中'),
    after: '快件已在派送中',
  },
  {
    what: 'a group that the user has joined',
    page: 'ypjz/goodsDetails?id=1&pinId=1',
    before: '我要拼团',
    change: () => buyingGroups.get(1)!.members.push({ user: 1, joinedAt: Date.now() }),
    after: '已参加',
  },
  {
    what: 'a search result that the user has signed up for',
    page: 'spread/spreadSearch?k=龙井村',
    before: '我要报名',
    change: () => signUpForOuting(10),
    after: '已报名',
  },
  {
    what: 'the ticker of free goods',
    page: 'free/vipCard',
    before: '加厚帆布购物袋',
    change: () => (catalogued('integral')[0]!.title = '手绘茶罐'),
    after: '手绘茶罐',
  },
])('$what is current when its page returns', async ({ page, before, change, after }) => {
  const { see, gone, back } = await openApp(`#/pages/${page}`, { as: shopper })
  await see(before)
  await cover()
  await see('联系我们')
  change()
  back()
  await see(after)
  await gone(before)
})

test('a guest who logs in on an activity sees his own sign-ups', async () => {
  const { see, gone, tap } = await openApp('#/pages/report/detail?id=12')
  await see('立即报名')
  await gone('报名记录')
  await tap('立即报名')
  await logInAsShopper()
  await see('报名记录')
})

test('a failed read on return changes nothing and says nothing', async () => {
  const { see, gone, back } = await openRefund()
  await see('等待商家处理')
  await cover()
  await see('联系我们')
  refuseOnce('order_operate/orderRefundApplyView', '系统繁忙')
  back()
  await settle()
  await see('等待商家处理')
  await gone('系统繁忙')
  await gone('重新加载')
})

test('a ticket that was redeemed from its code can no longer be used', async () => {
  vi.doMock('@/common/share/canvas', () => ({ drawCode: async () => 'blob:code' }))
  const { press, tap, back } = await openApp('#/pages/report/ticket?id=&type=activity', { as: shopper })
  await press('可用的福利券')
  await tap('使用')
  await screen.findByAltText('福利券二维码')
  const usable = screen.getAllByLabelText('可用的福利券').length
  Object.assign(tickets.get(1)!, { status: 1 })
  back()
  await vi.waitFor(() => expect(screen.queryAllByLabelText('可用的福利券')).toHaveLength(usable - 1))
})

/** Fake timers that also run by themselves. */
function setClock(time: string) {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], shouldAdvanceTime: true })
  vi.setSystemTime(new Date(time))
}

test('the sign-in is open again after midnight, on a page that was left open', async () => {
  setClock('2025-06-01T23:58:00+08:00')
  const { tap, see } = await openApp('#/pages/template/set/checkin', { as: shopper })
  await tap('签到')
  await see('签到成功')
  const signIn = () => screen.getByRole<HTMLButtonElement>('button', { name: '签到' })
  expect(signIn().disabled).toBe(true)
  await vi.advanceTimersByTimeAsync(3 * 60_000)
  await vi.waitFor(() => expect(signIn().disabled).toBe(false))
})

test("the leader's check-in code appears when its time comes", async () => {
  setClock('2025-06-01T08:00:00+08:00')
  const prepare = () => (outings.get(3)!.startsAt = Date.parse('2025-06-01T09:01:30+08:00'))
  const { tap, see } = await openApp('#/pages/spread/detailMy?id=3', { as: shopper, prepare })
  await tap('签到/签退')
  await see(/签到时间/)
  await vi.advanceTimersByTimeAsync(2 * 60_000)
  await see('报名用户扫码签到')
})
