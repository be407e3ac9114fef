import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { payBill, people } from '../../../sandbox'
import { orders } from '../../../sandbox/areas/order/orders'
import { buyingGroups } from '../../../sandbox/areas/promotion/groupBuy/groups'
import { addMember, currentGroups, dissolve } from '../../../sandbox/areas/promotion/groupBuy/settlement'
import { changeBalance } from '../../../sandbox/core/money'
import { isAt } from '../../support/address'
import { openApp, pause, restartApp, shopper } from '../../support/app'
import { nextCall } from '../../support/presets'
import { cardWith, typePassword } from '../../support/steps'
import { gainOf } from '../invitationSteps'

const page = 'ypjz/confirmation_of_order'
const tea = { gname: '雨前云雾绿茶', gprice: '99.00', gimg: '', sname: '茶室', simg: '', pid: 1 }
const hasLeft = () => isAt('ypjz/ypjz?source=pay')

async function openJoin({ as = shopper, purchase = {}, prepare = () => {} } = {}) {
  const app = await openApp(`#/pages/${page}`, { as, stored: { ypjzGoodsInfo: { ...tea, ...purchase } }, prepare })
  await app.see('共1件')
  if (as === shopper) await app.see(/海棠苑/)
  return {
    ...app,
    joins: () => app.sentTo('goods_pin/pinJoin'),
    async payBy(method: RegExp) {
      await app.press('确认拼团')
      await app.press(method, 'radio')
      await app.tap('去支付')
    },
  }
}

test('a join by balance sends address and message, and a later WeChat Pay carries no digits', async () => {
  const app = await openJoin()
  await app.type('在这里写下你的备注信息', '周末送')
  await app.payBy(/能量余额/)
  await typePassword('222222')
  await app.see('支付密码错误')
  await app.see('请输入支付密码')
  await app.press('关闭')
  await pause()

  await app.payBy(/微信付款/)
  await hasLeft()
  expect(localStorage.ypjzGoodsInfo).toBeUndefined()
  await cardWith('云雾绿茶', '还差1人成团')
  const sent = { pin_init_id: '1', address_id: '1', pay_source: 'app', message: '周末送' }
  expect(app.joins()).toEqual([
    { ...sent, pay_type: 'balance', pay_password: '222222' },
    { ...sent, pay_type: 'wechat', pay_password: '' },
  ])
  expect(gainOf(1)).toBe(0)
})

test('a join during whose payment the phone reloaded the app shows what was entered, and asks before a second one', async () => {
  const app = await openJoin()
  await app.type('在这里写下你的备注信息', '周末送')
  await app.tap('周小满')
  await app.tap('周爸爸')
  await app.see('周爸爸')
  app.answers.pay = () => new Promise(() => {})
  await app.payBy(/微信付款/)
  await vi.waitFor(() => expect(app.asked.at(-1)!.kind).toBe('pay'))

  const reloaded = await restartApp()
  await reloaded.see('共1件')
  await reloaded.see('周爸爸')
  expect(screen.getByDisplayValue('周末送')).toBeTruthy()
  await reloaded.press('确认拼团')
  await reloaded.see('上次支付可能已经成功，仍要再次支付吗？')
})

test('whoever completes a group is told where it stands now', async () => {
  const prepare = () => addMember(buyingGroups.get(1)!, { user: 4 })
  const app = await openJoin({ prepare })
  nextCall('goods_pin/joinIndex', { does: 'delay', ms: 800 })
  await app.payBy(/微信付款/)
  await hasLeft()
  await app.see('拼团已完成，请在“拼团记录”中查看结果')
})

test('a free group is joined without sheet or password', async () => {
  const app = await openJoin({ purchase: { gprice: '0.00', pid: 4 } })
  await app.press('确认拼团')
  await hasLeft()
  expect(app.joins()).toMatchObject([{ pay_type: 'zero', pay_password: '' }])
})

test.each([undefined, { ...tea, gprice: '' }])(
  'without a handed-over price there is nothing to confirm',
  async record => {
    const { see } = await openApp(`#/pages/${page}`, { as: shopper, stored: record && { ypjzGoodsInfo: record } })
    await see('还没有要结算的商品')
  },
)

test('without an address nothing is paid', async () => {
  const app = await openJoin({ as: '13800002750' })
  await app.press('确认拼团')
  await app.see('请先选择收货地址')
  expect(app.joins()).toEqual([])
})

test('a short balance leads to the top-up with what is missing', async () => {
  const app = await openJoin({ prepare: () => changeBalance(people.get(1)!, 'balance', -49000, 'test') })
  await app.press('确认拼团')
  await app.press(/能量余额/, 'radio')
  await app.tap('去充值')
  await isAt('template/wallet/invest?num=69.00')
})

test('a lost reply to a join by balance gives way to the own groups; one to a platform join does not', async () => {
  const app = await openJoin()
  nextCall('goods_pin/pinJoin', { does: 'http502', times: 2 })
  await app.payBy(/支付宝/)
  await pause()
  await isAt(page)

  await app.payBy(/能量余额/)
  await typePassword()
  await app.see('没有收到支付结果，可能已经成功，请以“我的拼团”和“拼团记录”为准')
  await hasLeft()
  await cardWith('云雾绿茶')
  expect(gainOf(1)).toBe(-9900)
})

test('a bill that is paid after the group has ended is paid back', async () => {
  const app = await openJoin()
  app.answers.pay = ({ order }: { order: string }) => (dissolve(buyingGroups.get(1)!), payBill(order), 'paid')
  await app.payBy(/微信付款/)
  await hasLeft()
  expect(gainOf(1)).toBe(9900)
})

test.each([
  // The shopper's gain, another member's, the organiser's, and the shopper's new orders.
  ['the shopper wins', 1, [-9900, 10200, 500, 1]],
  ['another member wins', 3, [300, 0, 500, 0]],
  ['the time runs out', undefined, [0, 9900, 0, 0]],
])('the books agree when %s', async (_, winner, expected) => {
  const app = await openJoin()
  const ordersOfShopper = () => orders.filter(({ user }) => user === 1).length
  const before = ordersOfShopper()
  await app.payBy(/能量余额/)
  await typePassword()
  await vi.waitFor(() => expect(gainOf(1)).toBe(-9900))
  await hasLeft()

  const group = buyingGroups.get(1)!
  if (winner) addMember(group, { user: 2750 }, winner)
  else group.endsAt = Date.now() - 1
  currentGroups()
  currentGroups() // a second read must not pay again
  expect([gainOf(1), gainOf(3), gainOf(4), ordersOfShopper() - before]).toEqual(expected)
})
