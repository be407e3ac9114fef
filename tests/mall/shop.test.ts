/*
 * Drives a shop's home, its card page and its search through the running app, while the sandbox
 * host answers the requests. A test opens an address, taps by visible text, and then checks the
 * screen, the address, the requests that `sentTo` has recorded, or the host's own `follows` rows.
 * Replies are held, lost or refused before the tap that causes the request, which puts late and
 * missing answers in a fixed order. `settle` comes before counts and checks that a request still
 * on its way could change.
 */
import { describe, expect, test, vi } from 'vitest'
import { themeOf } from '@/areas/mall/shop/shop'
import { logOut } from '../../sandbox/core/people'
import { follows } from '../../sandbox/areas/mall/shop/follows'
import { isAt } from '../support/address'
import { openApp, settle, shopper, toasts } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { until } from '../support/wait'
import { firstGoodsIs, logInAsShopper, shownGoods } from './storefront'

/**
 * Reads the host's rows and not the button, so a test can tell what was stored for user 1 from
 * what the page shows.
 */
const isFollowing = (shop: number) => !!follows.find(row => row.user === 1 && row.shop === shop)

/**
 * Without `as` the visitor is a guest. The wait for the sort tab and the settling let the opening
 * requests finish, so a reply held or lost afterwards belongs to the test's own tap.
 */
async function openShop(id: number, as?: string) {
  const app = await openApp(`#/pages/template/shop/shop?id=${id}`, { as })
  await app.see('综合评分')
  await settle()
  return app
}

// `up` gives a header colour only with its semicolon, while `down` counts with or without one.
// `toEqual` treats a key that is undefined like an absent one.
test.for([
  [
    { up: 'red;', down: 'blue;' },
    { header: 'red', hotSales: 'blue' },
  ],
  [
    { up: 'red', down: 'blue' },
    { header: undefined, hotSales: 'blue' },
  ],
  [null, { header: undefined, hotSales: undefined }],
] as const)('the theme %j gives %j', ([theme, backgrounds]) => expect(themeOf(theme)).toEqual(backgrounds))

describe('the shop home', () => {
  test('asks on at each arrival at the bottom, and not for a tap on the chosen tab', async () => {
    const { tap, see, scrollDown, sentTo } = await openShop(1)
    await tap('全部商品')
    // Page 1 came with the opening. The three arrivals ask for 2, 3 and 3 again: the number stops
    // at the end, but the asking goes on. A reload by the tap on the chosen tab would show as a
    // second '1'.
    for (let i = 0; i < 3; i++) {
      await scrollDown()
      await settle()
    }
    await see('没有更多了')
    expect(shownGoods()).toHaveLength(12)
    expect(sentTo('shop/shopGoodsList').map(({ page }) => page)).toEqual(['1', '2', '3', '3'])
  })

  test('without its record, the customer service neither opens nor shows what the host says', async () => {
    // Handed over as `prepare`, because the page asks for its record while it opens. Two refusals
    // make a second request fail like the first, and the empty toasts show that 操作失败 was kept from
    // the customer.
    const prepare = () => nextCall('shop/shopIndex', { msg: '操作失败', times: 2 })
    const { tap } = await openApp('#/pages/template/shop/shop?id=1', { prepare })
    await settle()
    await tap('店铺客服')
    await settle()
    expect(toasts()).toEqual([])
    await isAt('template/shop/shop?id=1')
  })

  test('shows the goods of the last tab tapped', async () => {
    const { tap } = await openShop(1)
    const held = holdReply('shop/shopGoodsList')
    await tap('销量排序')
    await tap('价格排序')
    // The price order must be on screen before the held sales answer is let go; only then does
    // that answer arrive as the outdated one.
    await firstGoodsIs('车厘子')
    await held.deliver()
    await settle()
    expect(shownGoods()[0]).toContain('车厘子')
  })

  test('a guest is asked for no share code, and after his login the chat opens', async () => {
    const { tap, sentTo } = await openShop(1)
    expect(sentTo('share/url')).toEqual([])
    await tap('店铺客服')
    await logInAsShopper()
    await isAt('template/shop/shop?id=1')
    await settle()
    // The login leads back to the shop and not into the chat, so the customer service has to be
    // tapped again.
    await tap('店铺客服')
    await isAt('chat/chat/chat?username=users_3')
  })

  test('a chat whose account comes late does not open over another page', async () => {
    const { tap } = await openShop(1, shopper)
    const held = holdReply('im/genAccount')
    await tap('店铺客服')
    // The host has dealt with the request but its answer is kept back, so the page is left while
    // the chat is still waiting for its account.
    await held.handled
    await tap('小满农场')
    await isAt('template/set/lineShop?shop_id=1')
    await held.deliver()
    await settle()
    // A navigation started by the late answer needs time to change the address. Without waiting
    // for its end, the last check could pass too early.
    const { navigationEnd } = await import('@/kit/pages')
    await navigationEnd()
    await isAt('template/set/lineShop?shop_id=1')
  })

  test('a card waits for its code; each poster gets a new one, and a refusal is told', async () => {
    const draw = vi.fn(async () => 'blob:poster')
    // `doMock` is not hoisted and acts on later imports only, so it has to stand before the app is
    // opened.
    vi.doMock('@/common/share/canvas', () => ({ drawOn: draw }))
    const { tap, see, gone, asked, sentTo } = await openApp('#/pages/template/shop/shop?id=1', { as: shopper })
    const held = holdReply('share/url')
    await tap('分享店铺')
    await see('生成海报')
    await gone('澄岫好友')
    // Tapped while the code is still held: the card may go out only after `deliver`, with the code
    // in its path.
    await tap('微信好友')
    await held.deliver()
    await until(() =>
      expect(asked.find(({ kind }) => kind === 'wechatShare')?.fields).toMatchObject({
        title: '小满农场',
        path: '/pages/tabBar/index?codeNew=shop_home-1-1',
      }),
    )

    refuseOnce('share/url', '今日分享次数已用完')
    await tap('分享店铺')
    await tap('生成海报')
    await see('今日分享次数已用完')
    expect(draw).not.toHaveBeenCalled()
    await tap('分享店铺')
    await tap('生成海报')
    await see('保存到相册')
    // One request for the card, the refused one, and one for the poster that succeeds. A code used
    // again would make the count smaller.
    expect(sentTo('share/url')).toHaveLength(3)
    vi.doUnmock('@/common/share/canvas')
  })

  // Shop 1 keeps its first answer for the second opening, whereas shop 5 asks again.
  test.for([
    [1, 1],
    [5, 2],
  ] as const)('two openings of the drawer of shop %i ask %i times', async ([id, times]) => {
    const { tap, back, gone, sentTo } = await openShop(id)
    await tap('宝贝分类')
    await settle()
    back()
    await gone('商品分类')
    await tap('宝贝分类')
    await settle()
    expect(sentTo('shop/shopCategory')).toHaveLength(times)
  })
})

test('categories that the network has lost are not told as missing, and can be loaded again', async () => {
  const { tap, see } = await openShop(1)
  loseReply('shop/shopCategory')
  await tap('宝贝分类')
  await tap('重新加载')
  await see('食品生鲜')
})

describe('following', () => {
  test('on the card moves the heat and reaches that shop’s home only; a refusal changes nothing', async () => {
    const { tap, see, back } = await openShop(4, shopper)
    const { openPage } = await import('@/kit/pages')
    // Puts the home of shop 1 over that of shop 4, so two homes are open when the follow is
    // announced. Going back passes both: the first has changed, the second still offers 关注.
    await openPage('pages/template/shop/shop', { id: 1 })
    await tap('小满农场')
    await see('热度：2113')
    refuseOnce('shop/followShops', '操作失败')
    await tap('关注')
    await settle()
    await see('热度：2113')
    await tap('关注')
    await see('热度：2114')
    back()
    await isAt('template/shop/shop?id=1')
    await see('已关注')
    await see('2114')
    back()
    await see('鹿野户外')
    await see('关注')
  })

  test('reaches a home of the same shop further down, whose button would otherwise undo it', async () => {
    const { tap, see, back } = await openShop(1, shopper)
    await tap('山野土蜂蜜 500g 玻璃瓶装 冬蜜原浆')
    await see('快递：包邮')
    // Opens a second home of shop 1 above the goods page. The follow happens there, and two steps
    // back lead to the first home.
    await tap('店铺')
    await tap('关注')
    await see('已关注')
    back()
    await see('快递：包邮')
    back()
    await see('热销榜单')
    await see('已关注')
  })

  test('with an expired login does not undo a follow that the page could not show', async () => {
    const { tap, see } = await openApp('#/pages/template/set/lineShop?shop_id=2', { as: shopper })
    // Makes sure that the shopper follows shop 2 from the start, so a tap that merely toggled
    // would end the follow.
    await see('已关注')
    const { session } = await import('@/config/session')
    const { openPage } = await import('@/kit/pages')
    await settle() // a start-up request would be the first to learn that the login has expired
    // Ends the login on the host's side by its token, without telling the app; the next request is
    // the one to find out.
    logOut(session.token)
    await openPage('pages/template/shop/shopMaterial', { shop_id: 2 })
    await tap('关注')
    await logInAsShopper()
    await isAt('template/shop/shopMaterial?shop_id=2')
    await settle()
    await see('已关注')
    expect(isFollowing(2)).toBe(true)
  })

  test('a second tap after a lost answer does not undo the first', async () => {
    const { tap, see, sentTo } = await openShop(1, shopper)
    // The host stores this follow although its answer is lost. The second tap must therefore end
    // on 已关注 with still one `followShops` sent, even when a `shopDetails` request is refused on
    // the way.
    loseReply('shop/followShops')
    await tap('关注')
    await see('网络异常，请检查网络')
    refuseOnce('shop/shopDetails', '系统繁忙')
    await tap('关注')
    await see('已关注')
    expect([isFollowing(1), sentTo('shop/followShops').length]).toEqual([true, 1])
  })

  test.for([
    { shop: 1, state: 'does not follow yet' },
    { shop: 2, state: 'follows already' },
  ])('a guest who logs in as somebody who $state ends up following', async ({ shop }) => {
    const { tap, see } = await openShop(shop)
    // Keeps back a shop record asked for around the login. Delivered after the follow, it must not
    // turn the button back.
    const held = holdReply('shop/shopIndex')
    await tap('关注')
    await logInAsShopper()
    await see('已关注')
    await held.deliver()
    await settle()
    await see('已关注')
    expect(isFollowing(shop)).toBe(true)
  })
})

test.for([
  ['authorized', ['0872-2671111']],
  ['denied', []],
] as const)('with the phone permission %s the card calls %j', async ([state, numbers]) => {
  const { tap, asked, answers } = await openApp('#/pages/template/set/lineShop?shop_id=1')
  Object.assign(answers, { permissionState: state, permission: state === 'denied' ? 'denied' : 'granted' })
  await tap('服务电话')
  await settle()
  expect(asked.filter(({ kind }) => kind === 'call').map(({ fields }) => fields.number)).toEqual(numbers)
})

describe('the shop search', () => {
  test('waits for a search; the price turns before each load; a category clears the word', async () => {
    const { tap, type, sentTo } = await openShop(1)
    await tap('请输入商品名称')
    await type('请输入商品名称', '斤')
    await settle()
    // Leaves out the first goods list, which the shop home loaded before the search was opened.
    const loads = () => sentTo('shop/shopGoodsList').slice(1)
    expect(loads()).toEqual([])
    for (const text of ['搜索', '销量', '价格', '价格', '推荐', '价格', '宝贝分类', '食品生鲜', '肉禽蛋'])
      await tap(text)
    await firstGoodsIs('火腿')
    // The three price taps send asc, desc, asc, also with 推荐 between the last two. The category
    // sends 203 with an empty word. Both fields are printed without a check, so a missing one
    // would show as "undefined".
    expect(loads().map(({ type, sort, keywords, cate_id }) => `${type} ${sort} ${keywords}${cate_id}`)).toEqual([
      '4 desc 斤',
      '3 asc 斤',
      '3 desc 斤',
      '1 desc 斤',
      '3 asc 斤',
      '1 desc 203',
    ])
  })

  test('shares the shop’s link, and the sheet stays after a failure', async () => {
    const { tap, see, gone, asked, answers } = await openApp(
      '#/pages/template/shop/seach?shop_id=1&name=小满&img=a.png',
    )
    // The first share fails and the second works. QQ is tapped without opening the sheet again,
    // which proves that the failure left it open.
    answers.wechatShare = () => Promise.reject(new Error('not installed'))
    answers.qqShare = true
    await tap('分享店铺')
    await tap('朋友圈')
    await see('分享失败')
    await tap('QQ')
    await gone('QQ')
    // The link leads to the shop's home and not to the search page; title and image come from the
    // query.
    const link = {
      url: `${location.origin}/web/html/h5/#/pages/template/shop/shop?id=1`,
      title: '小满',
      image: 'a.png',
    }
    expect(asked.filter(({ kind }) => kind.endsWith('Share'))).toEqual([
      { kind: 'wechatShare', fields: { kind: 'link', to: 'wxpyq', ...link } },
      { kind: 'qqShare', fields: link },
    ])
  })

  test('chats with the owner', async () => {
    const { tap } = await openApp('#/pages/template/shop/seach?shop_id=2', { as: shopper })
    await tap('店铺客服')
    await isAt('chat/chat/chat?username=users_4')
  })
})
