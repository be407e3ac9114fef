import { within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { goodsNamed } from '../../../sandbox/areas/mall/goods'
import { buyingGroups } from '../../../sandbox/areas/promotion/groupBuy/groups'
import { isAt } from '../../support/address'
import { openApp, settle, shopper } from '../../support/app'
import { holdReply } from '../../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../../support/presets'
import { sentCards, veteran } from '../invitationSteps'
import { cardWith, tapOnCard } from '../../support/steps'

const home = '#/pages/ypjz/ypjz'
const buttonsOn = async (text: string) =>
  within(await cardWith(text))
    .getAllByRole('button')
    .map(button => button.textContent!.trim())

test('after a payment the own groups show, and only an organiser who has not joined can join from there', async () => {
  const { sentTo } = await openApp(`${home}?source=pay`, { as: veteran })
  expect(await buttonsOn('云雾绿茶')).toEqual(['邀请拼团'])
  expect(await buttonsOn('土鸡蛋')).toEqual(['邀请拼团', '我要拼团'])
  expect(sentTo('goods_pin/pinIndex')).toEqual([])
  await tapOnCard('土鸡蛋', '我要拼团')
  await isAt(`ypjz/goodsDetails?id=${goodsNamed('土鸡蛋').id}&pinId=2`)
})

test('members, clock and share code in the popup are never those of the group before', async () => {
  const app = await openApp(`${home}?source=pay`, { as: veteran })
  await tapOnCard('黄柠檬', '邀请拼团')
  await app.see('仅差7人完成拼团')
  expect(document.querySelectorAll('.van-popup img')).toHaveLength(5)
  await app.tap('展开更多')
  await app.see('苍山雪')
  await app.scrollDown()
  await app.see('木匠阿鹏')
  await app.press('关闭')

  const code = holdReply('share/url')
  const members = holdReply('goods_pin/joinIndex')
  await tapOnCard('云雾绿茶', '邀请拼团')
  await app.tap('邀请好友拼团')
  await app.gone(/完成拼团|距离拼团结束/)
  expect(sentCards(app)).toEqual([])

  await Promise.all([members.deliver(), code.deliver()])
  await app.see('仅差2人完成拼团')
  await app.see('展开更多')
  await app.see(/^29:59:\d\d$/)
  const { id, title } = goodsNamed('云雾绿茶')
  expect(sentCards(app)).toMatchObject([
    {
      title,
      image: expect.stringMatching(/ypjz\/share\.png$/),
      path: `/pages/tabBar/index?codeNew=pin_goods-${id}-3-{"pinId":1}`,
    },
  ])
})

test('no card goes out without its code', async () => {
  const app = await openApp(home, { as: shopper })
  nextCall('share/url', { msg: '系统繁忙', times: 0 })
  await tapOnCard('土鸡蛋', '已拼团')
  await app.see('系统繁忙')
  await app.tap('邀请好友拼团')
  await app.see('获取分享参数失败')
  await settle()
  expect(app.sentTo('share/url')).toHaveLength(2)
  expect(sentCards(app)).toEqual([])
})

test('a group started from an offer is shared with its own goods; starting it again shows the running one', async () => {
  const app = await openApp(home, { as: shopper })
  await app.press('发起拼团', 'tab')
  await tapOnCard('抱枕小熊', '发起拼团')
  await app.see('发起拼团成功')
  await cardWith('抱枕小熊', '团长', '还差10人成团')
  await app.tap('邀请好友拼团')
  const { id, title } = goodsNamed('抱枕小熊')
  await vi.waitFor(() =>
    expect(sentCards(app)).toMatchObject([{ title, path: expect.stringContaining(`-${id}-1-{"pinId":10}`) }]),
  )
  await app.press('关闭')

  await app.press('发起拼团', 'tab')
  await tapOnCard('抱枕小熊', '发起拼团')
  await app.see('仅差10人完成拼团')
  await app.gone('展开更多')
})

test('the records name each outcome, and a failed group is started anew, once, even if the reply is lost', async () => {
  const app = await openApp(home, { as: veteran })
  await app.press('拼团记录', 'tab')
  await cardWith('云雾绿茶', '5.00元', '团长奖励')
  await cardWith('云雾绿茶', '3.00元', '现金红包')
  await cardWith('土鸡蛋', '发起人 喜洲粑粑', '拼中产品')
  await tapOnCard('还差3人成团', '拼团失败')
  await app.see('仅差3人拼团成功')

  loseReply('goods_pin/pinStart')
  await app.tap('再次发起拼团')
  await app.see('网络异常，请检查网络')
  await cardWith('抱枕小熊', '还差10人成团')
  expect(app.sentTo('goods_pin/pinStart')).toEqual([{ pin_id: '3' }])
  expect(buyingGroups.all).toHaveLength(10)
})

test('a refused head lifts the cover and can be read again', async () => {
  const { tap, see } = await openApp(home, { prepare: () => refuseOnce('goods_pin/home', '系统繁忙') })
  await see('系统繁忙')
  expect(document.querySelector('.loading')).toBeNull()
  await tap('重新加载')
  await see('拼中得好物，拼不中全额退款再领红包')
})

test.each([
  ['tabBar/user', 'tabBar/user'],
  ['hbhl/goodsList', 'tabBar/index'],
])('opened over %s, the arrow leads to %s', async (below, target) => {
  const { press } = await openApp(`#/pages/${below}`, { as: shopper })
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/ypjz/ypjz')
  await cardWith('云雾绿茶')
  await press('返回')
  await isAt(target)
})
