import { expect, test, vi } from 'vitest'
import { claimCount } from '@/areas/promotion/card/home'
import { cardsOf } from '../../../sandbox/areas/promotion/card/cards'
import { bills } from '../../../sandbox/core/money'
import { people } from '../../../sandbox'
import { isAt } from '../../support/address'
import { openApp, settle, shopper } from '../../support/app'
import { loseReply, nextCall } from '../../support/presets'
import { typePassword } from '../../support/steps'
import { gainOf, sentCards, veteran } from '../invitationSteps'

const sendPage = '#/pages/free/send?userid=2&phone=13800000002'

test.each([
  [9999, '9999'],
  [10000, '1万'],
  [129999, '12万'],
])('%i claims read %s', (count, text) => expect(claimCount(count)).toBe(text))

test('the card is shared with its code, and the free goods open in the mini program', async () => {
  const app = await openApp('#/pages/free/vipCard', { as: veteran })
  await app.see('12万人已领取')
  await app.press('分享好友')
  await app.tap('进入免费领')
  await settle()
  expect(sentCards(app)).toMatchObject([{ title: '免费福礼大派送', path: '/pages/tabBar/index?codeNew=vip_card--3' }])
  expect(app.asked.at(-1)).toMatchObject({ kind: 'openMiniProgram', fields: { id: 'gh_000000000002', entry: 'tj' } })
})

test('a user buys the cards that he lacks and gives them to the receiver that he found', async () => {
  const app = await openApp('#/pages/free/record', { as: shopper })
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/free/sendUser')
  await app.type('请输入受赠者手机号', '13800000002')
  await app.tap('搜索')
  await app.see('林间小鹿')
  await app.type('请输入受赠者手机号', '139')
  await app.tap('林间小鹿')

  await app.type('请输入数量', '5')
  await app.tap('确定转赠')
  await app.tap('去购买')
  await isAt('free/buy?num=3&price=9.90')
  await app.tap('确定购买')
  await app.see('微信付款')
  await app.gone('支付宝付款')
  await app.tap('去支付')
  await app.see('剩余9.9福利卡：5')
  expect(app.sentTo('vip_card/recharge')).toEqual([
    { pay_type: 'wechat', count: '3', pay_amount: '29.70', pay_source: 'miniapp', openid: 'openid-bound' },
  ])

  await app.tap('确定转赠')
  await app.see('受赠人账号：13800000002')
  await app.see('转赠9.9福利卡数量：5')
  await app.tap('确定')
  await typePassword()
  await isAt('free/record')
  expect([cardsOf(1), cardsOf(2)]).toEqual([0, 5])
})

test('a failed search clears the receiver', async () => {
  const app = await openApp('#/pages/free/sendUser', { as: shopper })
  await app.type('请输入受赠者手机号', '13800000002{Enter}')
  await app.see('林间小鹿')
  await app.type('请输入受赠者手机号', '139{Enter}')
  await app.see('用户不存在')
  await app.gone('林间小鹿')
})

test('the transfer checks the count, and then the pay password, before it asks for a confirmation', async () => {
  const app = await openApp(sendPage, { as: shopper, prepare: () => (people.get(1)!.payPassword = '') })
  await app.tap('确定转赠')
  await app.see('请输入转赠数量')
  for (const count of ['0', '01', '1.5']) {
    await app.type('请输入数量', count)
    await app.tap('确定转赠')
    await app.see('转赠数量需为正整数')
  }
  await app.type('请输入数量', '2')
  await app.tap('确定转赠')
  await app.see('你还没有设置提现密码,是否去设置？')
  await app.tap('取消')
  await app.gone(/受赠人账号/)
})

test('after a lost reply to a transfer the page shows the cards that are left, and a second try asks first', async () => {
  const app = await openApp(sendPage, { as: shopper })
  loseReply('vip_card/transfer')
  await app.type('请输入数量', '1')
  await app.tap('确定转赠')
  await app.tap('确定')
  await typePassword()
  await app.see('没有收到支付结果，可能已经成功，请以剩余福利卡为准')
  await app.tap('确定')
  await app.see('剩余9.9福利卡：1')
  expect(cardsOf(2)).toBe(1)

  for (const answer of ['取消', '再次支付']) {
    await app.tap('确定转赠')
    await app.tap('确定')
    await app.see('上次支付可能已经成功，仍要再次支付吗？')
    await app.tap(answer)
  }
  await typePassword()
  await vi.waitFor(() => expect(cardsOf(2)).toBe(2))
  expect(app.sentTo('vip_card/transfer')).toHaveLength(2)
})

test('while the cards cannot be read after a lost reply, a tap only reads them', async () => {
  const app = await openApp(sendPage, { as: shopper })
  await app.type('请输入数量', '1')
  loseReply('vip_card/transfer')
  loseReply('vip_card/home')
  await app.tap('确定转赠')
  await app.tap('确定')
  await typePassword()
  await app.tap('确定')
  await app.see('以下是上次的数据，点击重新加载')
  await app.tap('确定转赠')
  await app.see('剩余9.9福利卡：1')
  await app.gone(/受赠人账号/)
  await app.tap('确定转赠')
  await app.see('转赠9.9福利卡数量：1')
})

test('opened without a price the purchase reads it, takes whole cards only, and rewards the sharer', async () => {
  const app = await openApp('#/pages/free/buy', { as: '13800002751' })
  await app.tap('确定购买')
  await app.see('请输入购买数量')
  await app.type('请输入购买数量', '1.5')
  await app.tap('确定购买')
  await app.see('请输入正确的购买数量')
  await app.type('请输入购买数量', '2')
  await app.tap('确定购买')
  await app.tap('去支付')
  await vi.waitFor(() => expect(bills.all).toMatchObject([{ amount: 1980, paid: true }]))
  expect(gainOf(3)).toBe(200)
})

test('nothing is bought without an openid, and the next tap asks for it again', async () => {
  const prepare = () => nextCall('user/miniProgram', { msg: '授权失败', times: 2 })
  const app = await openApp('#/pages/free/buy?price=9.90&num=1', { as: shopper, prepare })
  await app.see('授权失败')
  await app.tap('确定购买')
  await settle()
  await app.gone('去支付')
  await app.tap('确定购买')
  await app.see('去支付')
})
