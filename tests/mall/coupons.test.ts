/*
 * Tests the coupon pages against the sandbox host: the list under its tabs, giving a coupon to
 * another user, and searching the goods for a coupon. Giving away starts in the list, passes the
 * search for a receiver and ends with a question to confirm; only then is a request to give sent.
 * Replies are held, lost or refused to show that the list keeps to what the host holds.
 */
import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test } from 'vitest'
import { coupons } from '../../sandbox/areas/order/coupons'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { changeReplyOnce, numbersAsTexts } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { loseReply, refuseOnce } from '../support/presets'
import { see } from '../support/screen'
import { shownTexts } from './storefront'

/**
 * Coupon 2 in the sandbox, which offers 转赠好友.
 */
const gift = '新人立减5元'
const ticket = async (name: string) => (await see(name)).closest('article')!
const tapOn = async (name: string, text: string) => user.click(within(await ticket(name)).getByText(text))
const openCoupons = () => openApp('#/pages/template/fuli/coupon', { as: shopper })

describe('my coupons', () => {
  test.for([
    ['未使用', '满199减30', '￥30现金券立即使用'],
    ['未使用', '会员85折', '8.5折折扣券立即使用'],
    ['未使用', gift, '转赠好友￥5现金券立即使用'],
    ['已使用', '春茶节现金券', '￥10现金券已使用'],
    ['已过期', '试吃免单券', '全额抵扣券已过期'],
  ] as const)('under %s, %s reads %s', async ([tab, name, text]) => {
    const { press } = await openCoupons()
    await press(tab, 'tab')
    await settle()
    // Without white space the card reads as one string of name, expiry date, value, kind and
    // button. The date is matched by its form only.
    const words = (await ticket(name)).textContent.replace(/\s/g, '')
    expect(words).toMatch(new RegExp(`^${name}有效期至\\d{4}-\\d\\d-\\d\\d${text}$`))
  })

  test('a coupon whose numbers come as texts keeps its value', async () => {
    const { press } = await openCoupons()
    await see(gift)
    // Set once the first tab has loaded, so that it alters the reply for 已使用.
    changeReplyOnce('coupon/index', numbersAsTexts)
    await press('已使用', 'tab')
    expect((await ticket('春茶节现金券')).textContent).toContain('￥10')
  })

  test('a tab never shows the coupons of another', async () => {
    const { press, gone } = await openCoupons()
    await see(gift)
    const held = holdReply('coupon/index')
    await press('已使用', 'tab')
    // The old coupons go as soon as the tab changes, while the reply is still held.
    await gone(gift)
    await press('已过期', 'tab')
    await see('国庆满减')
    // The reply for 已使用 arrives when 已过期 is already shown, and must be dropped.
    await held.deliver()
    await settle()
    await gone('春茶节现金券')
  })

  test.for([
    ['满199减30', 'tabBar/index'],
    ['社群活动8折券', 'spread/enter'],
  ] as const)('%s is spent on %s', async ([name, address]) => {
    const { scrollDown } = await openCoupons()
    await see(gift)
    await scrollDown()
    await tapOn(name, '立即使用')
    await isAt(address)
  })
})

describe('giving one away', () => {
  // Stops at the question with the receiver chosen; nothing has been given yet.
  async function chooseReceiver() {
    const app = await openCoupons()
    await tapOn(gift, '转赠好友')
    await app.type('请输入受赠者', '13800000002{Enter}')
    await app.tap('林间小鹿')
    await see('受赠人账号：13800000002')
    return app
  }

  test('a refusal leaves the question open; then it changes hands once', async () => {
    const { tap, gone, sentTo } = await chooseReceiver()
    refuseOnce('coupon/give', '对方今日已达上限')
    await tap('确定')
    await see('对方今日已达上限')
    await pause()
    await user.dblClick(await see('确定'))
    await isAt('template/fuli/coupon')
    await see('满199减30')
    await gone(gift)
    // One request was refused and one succeeded, so the double tap added none.
    expect(sentTo('coupon/give')).toEqual(Array.from({ length: 2 }, () => ({ id: '2', donee_id: '2' })))
    expect(coupons.get(2)!.user).toBe(2)
  })

  test('without an answer it says so, and the list shows what the host holds', async () => {
    const { tap, back, gone } = await chooseReceiver()
    // The coupon has changed hands although no answer comes, so the message must not claim a
    // failure, and the list must be read again on return.
    loseReply('coupon/give')
    await tap('确定')
    await see('没有收到结果，可能已经转赠成功，请返回核对')
    await tap('取消')
    await gone('转赠数量：1')
    back()
    await see('满199减30')
    await gone(gift)
  })

  test('an empty field sends nothing; a refused search clears the results', async () => {
    const { tap, type, gone, scrollDown, sentTo } = await openApp('#/pages/template/fuli/sendUser?id=2', {
      as: shopper,
    })
    await tap('搜索')
    await see('请输入要查询的内容')
    await type('请输入受赠者', '小鹿{Enter}')
    await see('林间小鹿')
    // Typed but not searched: scrolling must ask for page 2 of 小鹿, the word of the results on
    // screen.
    await type('请输入受赠者', '陈')
    refuseOnce('user/search', '查询太频繁')
    await scrollDown()
    await see('查询太频繁')
    // The first page's results go too when the second is refused.
    await gone('林间小鹿')
    expect(sentTo('user/search').map(({ keyword, page }) => keyword! + page)).toEqual(['小鹿1', '小鹿2'])
  })
})

test('the goods for a coupon can be searched and opened', async () => {
  const { type, tap, sentTo } = await openApp('#/pages/template/fuli/goodsList?id=1', { as: shopper })
  await type('商品名称', '飞机{Enter}')
  await see('暂无数据')
  await type('商品名称', '蜂蜜{Enter}')
  await see('代理')
  await type('商品名称', '跑鞋{Enter}')
  await see('月销售量8632')
  // 代理 belonged to the results for 蜂蜜; a new search replaces the list and starts at page 1.
  expect(shownTexts('代理')).toEqual([])
  await tap('立即购买')
  await isAt('template/goodsDetails/goodsDetails?id=31')
  expect(sentTo('coupon/goods_index').at(-1)).toEqual({ coupon_user_id: '1', keyword: '跑鞋', page: '1' })
})
