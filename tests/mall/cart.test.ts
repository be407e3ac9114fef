/*
 * Runs the cart page against the sandbox host, after a small table for the price format. A test
 * opens the page as some user, acts on lines found by a word of their name, and checks the screen,
 * the requests sent and the sandbox's own cart rows. Presets that hold, lose, refuse or alter a
 * reply must be set before the action that sends the request. Where the one-second wait before
 * saving matters, the timers are replaced once the cart has loaded.
 */
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import type { CartSkuOptions } from '@/areas/mall/cart/api'
import { shortPrice } from '@/areas/mall/cart/price'
import { cart } from '../../sandbox/areas/mall/cart'
import { favourites } from '../../sandbox/areas/mall/saved/tables'
import { goodsNamed } from '../../sandbox/areas/mall/goods'
import { isAt } from '../support/address'
import { isShown, openApp, pause, settle, shopper } from '../support/app'
import { changeReplyOnce, numbersAsTexts } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { named } from '../support/screen'
import { logInAsShopper } from './storefront'

/**
 * This user has no region either, which the last checkout test relies on.
 */
const nonMember = '13800000006'

/**
 * An empty word matches every article. Hidden ones are dropped, so the lines of a covered page do
 * not count.
 */
const rows = (word = '') => screen.queryAllByRole('article', { name: new RegExp(word) }).filter(isShown)
/**
 * Acts on the first matching line, so the word has to be specific enough, and the test fails if no
 * such line is shown.
 */
const control = (word: string, label: string) => within(rows(word)[0]!).getByLabelText(named(label))
const use = (word: string, label: string) => user.click(control(word, label))
const quantity = (word: string) => control(word, '修改数量').textContent.trim()
const isTicked = (word: string) => control(word, '选择').getAttribute('aria-checked') === 'true'
const isMarked = (name: string) => screen.getByRole('checkbox', { name }).getAttribute('aria-checked') === 'true'
const total = () => screen.getByText('合计：').querySelector('b')!.textContent
/**
 * Looks in the host's table instead of the page, which proves that a change has arrived. It is
 * bound to user 1 and gives undefined once the line has been deleted or ordered.
 */
const saved = (word: string) => cart.find(row => row.user === 1 && row.goods === goodsNamed(word).id)

/**
 * Returns only after the first read of the cart is done, so tests can count that read as one. The
 * updates are a function because the list of requests grows while the test runs.
 */
async function openCart(as = shopper) {
  const app = await openApp('#/pages/cart/cart', { as })
  await app.see('管理')
  await settle()
  return { ...app, updates: () => app.sentTo('cart/skuCartUpdate') }
}
/** Stops the second of waiting, so that whatever is sent was sent for another reason. */
function stopTimers() {
  // The real functions are kept before the globals are replaced; the replacements call them and
  // would otherwise call themselves.
  const start = setTimeout
  const waiting = new Map<unknown, () => void>()
  const stop = clearTimeout
  vi.stubGlobal('setTimeout', (callback: (...args: unknown[]) => void, ms?: number, ...args: unknown[]) => {
    const run = () => callback(...args)
    // Only a delay of exactly 1000 ms is stretched, to ten minutes, which no test reaches. Other
    // timers keep their time, so the page still works.
    const timer = start(run, ms === 1000 ? 600_000 : ms)
    if (ms === 1000) waiting.set(timer, run)
    return timer
  })
  vi.stubGlobal('clearTimeout', (timer: number) => {
    // A cancelled timer has to leave the map too, or passSecond would run a callback that the page
    // has replaced by a later one.
    waiting.delete(timer)
    stop(timer)
  })
  // Runs the waiting callbacks in the order their timers were set, over a copy, so that timers set
  // meanwhile are not included. Entries stay until they are cleared, so a second call runs them
  // again.
  return { passSecond: () => [...waiting.values()].forEach(run => run()) }
}

// From 10000 on the price is divided by 10000 without rounding and loses its trailing zeros:
// 12345.00 becomes 1.2345, and 10000.07 keeps all its digits as 1.000007.
test.each([
  ['9999.99', '9999.99'],
  ['10000.00', '1万'],
  ['12345.00', '1.2345万'],
  ['99999.99', '9.999999万'],
  ['10000.07', '1.000007万'],
])('a price of %s reads %s', (price, text) => expect(shortPrice(price)).toBe(text))

describe('ticks', () => {
  // The member's sum is 2 × 59.90 for 土蜂蜜 plus 39.80 for 青提; the shop's third line, 蓝莓, is sold
  // out and adds nothing. The other sum is 2 × 25.00.
  test.each([
    ['a member', shopper, '小满农场', '¥159.60'],
    ['somebody else', nonMember, '陈掌柜杂货铺', '¥50.00'],
  ])('%s sees the total at his own prices', async (_, as, shop, sum) => {
    const { tap } = await openCart(as)
    expect(total()).toBe('¥0.00')
    await tap(shop)
    expect(total()).toBe(sum)
  })

  // A shop's box follows its lines: 阿岚茶室 is marked only when both 咖啡豆 and 鲜花饼 are. The number on
  // the checkout button counts lines, not pieces, so three pieces of 鲜花饼 add one.
  test('lines tick their shop, and ticking another shop leaves them alone', async () => {
    const { tap, see } = await openCart()
    await use('咖啡豆', '选择')
    await tap('山木手作')
    expect([isTicked('咖啡豆'), isMarked('阿岚茶室')]).toEqual([true, false])
    await use('鲜花饼', '选择')
    expect(isMarked('阿岚茶室')).toBe(true)
    await see('结算(3)')
  })

  // The cart has seven lines, two of them sold out. Outside manage mode 全选 reaches the other five,
  // and a shop's box can be marked while its sold-out line stays unticked.
  test('sold-out lines are reached in manage mode only', async () => {
    const { tap, see } = await openCart()
    await use('蓝莓', '选择')
    await tap('鹿野户外')
    expect([isMarked('鹿野户外'), isTicked('跑鞋'), isTicked('蓝莓')]).toEqual([true, false, false])
    await tap('全选')
    await see('结算(5)')
    await tap('管理')
    expect(isMarked('全选')).toBe(false)
    await tap('全选')
    expect([isTicked('跑鞋'), isTicked('蓝莓')]).toEqual([true, true])
    // The read that 完成 starts is refused, so the ticks must vanish through leaving manage mode
    // itself and not through a fresh cart.
    nextCall('cart/index')
    await tap('完成')
    await see('结算(0)')
  })
})

describe('quantities', () => {
  test('each line is sent once, a second after its last change; the total follows at once', async () => {
    const { updates } = await openCart()
    const { passSecond } = stopTimers()
    await use('土蜂蜜', '选择')
    await use('土蜂蜜', '增加')
    await use('鲜花饼', '减少')
    await use('土蜂蜜', '增加')
    await use('青提', '减少')
    // Only 土蜂蜜 is ticked, now with 2 + 2 pieces: 4 × 59.90 = 239.60.
    expect(total()).toBe('¥239.60')
    await settle()
    expect(updates()).toEqual([])
    passSecond()
    await settle()
    // 鲜花饼 comes first because the second tap on 土蜂蜜 restarted that line's wait. Each request
    // carries the final quantity, not the difference. 青提 was already at 1, so its tap changed
    // nothing and sends nothing.
    expect(updates()).toEqual([
      { cart_id: String(saved('鲜花饼')!.id), goods_num: '2', type: '1' },
      { cart_id: String(saved('土蜂蜜')!.id), goods_num: '4', type: '1' },
    ])
  })

  test('what waits goes out when the page hides or closes', async () => {
    const { see, back, press } = await openCart()
    // With the second never passing, only the page being covered, and later closed, can have sent
    // the two changes.
    stopTimers()
    await use('土蜂蜜', '增加')
    await use('青提', '商品详情')
    await see('加入购物车')
    await vi.waitFor(() => expect(saved('土蜂蜜')!.count).toBe(3))
    back()
    await see('管理')
    await use('土蜂蜜', '增加')
    await press('返回')
    await vi.waitFor(() => expect(saved('土蜂蜜')!.count).toBe(4))
  })

  test('reading the cart again waits for a change, and keeps those made before its reply', async () => {
    const { tap, sentTo } = await openCart()
    stopTimers()
    // The host handles the update but its reply is held back. The read that 管理 asks for must not
    // start in that state, hence still the single read from opening.
    const update = holdReply('cart/skuCartUpdate')
    await use('土蜂蜜', '增加')
    await tap('管理')
    await update.handled
    await settle()
    expect(sentTo('cart/index')).toHaveLength(1)
    const read = holdReply('cart/index')
    await update.deliver()
    // From here the host's reply is fixed with three pieces of 鲜花饼. The tap and the tick that
    // follow are newer than it and have to survive its delivery.
    await read.handled
    await use('鲜花饼', '增加')
    await use('鲜花饼', '选择')
    await read.deliver()
    await settle()
    expect([quantity('土蜂蜜'), quantity('鲜花饼'), isTicked('鲜花饼')]).toEqual(['3', '4', true])
  })

  test('a change made offline is sent with the next read; one that the host refused gives way', async () => {
    const { tap, see, net } = await openCart()
    const { passSecond } = stopTimers()
    net.down = true
    await use('土蜂蜜', '增加')
    // This attempt fails for lack of a network. The change must stay pending, since nothing but
    // the read after 管理 will send it again.
    passSecond()
    await settle()
    net.down = false
    await tap('管理')
    await vi.waitFor(() => expect(saved('土蜂蜜')!.count).toBe(3))

    // The page shows 4 after the tap. As the host refuses that, the read that follows has to bring
    // back its 3.
    refuseOnce('cart/skuCartUpdate', '库存不足')
    await use('土蜂蜜', '增加')
    await tap('完成')
    await see('管理')
    await vi.waitFor(() => expect(quantity('土蜂蜜')).toBe('3'))
  })

  test('changes that wait when the login expires are saved once the same user is back', async () => {
    await openCart()
    const { passSecond } = stopTimers()
    nextCall('cart/skuCartUpdate', { code: 401 })
    await use('土蜂蜜', '增加')
    passSecond()
    // A plain click runs synchronously, so this second change is made before the 401 reply can
    // arrive. It is still waiting when the login page comes up.
    control('鲜花饼', '增加').click()
    await logInAsShopper()
    await vi.waitFor(() => expect([saved('土蜂蜜')!.count, saved('鲜花饼')!.count]).toEqual([3, 4]))
  })

  test('changes that wait are not sent for another user', async () => {
    const { updates, see } = await openCart(nonMember)
    const { passSecond } = stopTimers()
    nextCall('cart/skuCartUpdate', { code: 401 })
    await use('冷制皂', '增加')
    passSecond()
    control('沃柑', '增加').click()
    await logInAsShopper()
    await see('看直播')
    // Gives a change left over from the first user its chance to be sent. The one update counted
    // below is the call that was answered with 401.
    passSecond()
    await settle()
    expect(updates()).toHaveLength(1)
  })

  // With texts, 2 plus 1 must give 3 and not "21", and "0" must not pass as true, or the member
  // price would apply. The total is 3 × 25.00.
  test('numbers that come as texts are counted, and a "0" is no membership', async () => {
    const { tap } = await openCart(nonMember)
    changeReplyOnce('cart/index', numbersAsTexts)
    await tap('管理')
    await settle()
    // Leaving manage mode reads the cart again. Refusing that read keeps the numbers that came as
    // texts on the page.
    nextCall('cart/index')
    await tap('完成')
    await tap('陈掌柜杂货铺')
    await use('冷制皂', '增加')
    expect([quantity('冷制皂'), total()]).toEqual(['3', '¥75.00'])
  })

  test('the prompt takes whole numbers, at most the stock', async () => {
    const { see, tap, type, gone } = await openCart()
    const { stock } = goodsNamed('青提').skus[0]!
    // 蓝莓 is sold out, so its quantity must not open the prompt at all.
    await use('蓝莓', '修改数量')
    await gone('请输入')
    for (const wrong of ['1.5', '0', '-2', '两件']) {
      await use('青提', '修改数量')
      await see(`库存：${stock}`)
      await type('1', wrong)
      await tap('确定')
      await see('输入有误')
      // A wrong entry closes the prompt and leaves the quantity at 1, so each round opens it
      // afresh.
      await gone('请输入')
      expect(quantity('青提')).toBe('1')
    }
    await use('青提', '修改数量')
    // Too large a number is not an error: it is lowered to the stock, and 增加 has no effect from
    // there.
    await type('1', '9999')
    await tap('确定')
    await vi.waitFor(() => expect(quantity('青提')).toBe(String(stock)))
    await use('青提', '增加')
    expect(quantity('青提')).toBe(String(stock))
  })
})

describe('another SKU', () => {
  const chosen = () => screen.getAllByRole('radio', { checked: true }).map(tag => tag.textContent.trim())

  test('is remembered in the sheet, and replaces the lines of its shop without losing a quantity', async () => {
    const { tap, press, see, gone, sentTo, updates } = await openCart()
    stopTimers()
    await tap('阿岚茶室')
    await tap('山木手作')
    await use('鲜花饼', '增加')
    await tap('中烘 咖啡豆')
    await press('意式粉', 'radio')
    await press('关闭')
    await gone('确定')
    // The sheet opens again with the unconfirmed choice, and without asking the host for the SKUs
    // a second time.
    await tap('中烘 咖啡豆')
    await vi.waitFor(() => expect(chosen()).toEqual(['中烘', '意式粉']))
    expect(sentTo('cart/skuShow')).toHaveLength(1)
    await tap('确定')
    await see('中烘 意式粉')
    await gone('确定')
    // The waiting quantity (type 1) goes out before the SKU change (type 2). In the other order,
    // the shop's lines in the reply would still hold the old quantity of 3.
    expect(updates().map(({ type }) => type)).toEqual(['1', '2'])
    // The replaced lines lose their ticks, but the tick in 山木手作 stays, and its one line makes up
    // the whole total.
    expect([quantity('鲜花饼'), isMarked('阿岚茶室'), total()]).toEqual(['4', false, '¥12345.00'])
  })

  test('that is refused closes the sheet and changes nothing', async () => {
    const { tap, press, see, gone } = await openCart()
    await tap('500g单瓶')
    await press('双瓶礼盒', 'radio')
    nextCall('cart/skuCartUpdate')
    await tap('确定')
    await see('修改失败')
    await gone('确定')
    await see('500g单瓶')
  })

  test('whose answer is lost shows what the host holds, so that the old SKU is not ordered', async () => {
    const { tap, press, see } = await openCart()
    await tap('500g单瓶')
    await press('双瓶礼盒', 'radio')
    // The host has switched the SKU although the page sees a network error, so the page has to
    // show the host's line again.
    loseReply('cart/skuCartUpdate')
    await tap('确定')
    await see('网络异常，请检查网络')
    await vi.waitFor(() => expect(rows('土蜂蜜')[0]!.textContent).toContain('双瓶礼盒'))
  })

  test('a SKU that is no longer listed is shown as it is, not as the first', async () => {
    const { tap, see } = await openCart()
    changeReplyOnce('cart/skuShow', (options: CartSkuOptions) => {
      // Takes the line's own SKU out of the list but leaves it in sku_info, from which the sheet
      // must still be able to show its price.
      delete options.sku_list[options.sku_info.sku_value]
      return options
    })
    await tap('全单珍藏款')
    await see('会员 ￥12345.00')
  })
})

describe('managing', () => {
  test('favourites are only added; deleting removes the ticked lines at once', async () => {
    const { tap, see, gone, sentTo } = await openCart()
    const isFavourite = (word: string) => !!favourites.find(row => row.user === 1 && row.goods === goodsNamed(word).id)
    // One of the three goods has to be a favourite beforehand, to show that the button adds and
    // does not toggle.
    if (!isFavourite('青提')) favourites.add({ user: 1, goods: goodsNamed('青提').id })
    await tap('管理')
    // Nothing is ticked yet, so this tap sends nothing; the single request counted below belongs
    // to the second one.
    await tap('加入收藏')
    await tap('小满农场')
    await tap('加入收藏')
    await see('收藏成功')
    expect(sentTo('goods/collectGoods')).toHaveLength(1)
    expect(['土蜂蜜', '青提', '蓝莓'].map(isFavourite)).toEqual([true, true, true])
    // Held across both taps, so that the second falls into a running deletion and must not send
    // another.
    const deletion = holdReply('cart/delCart')
    await tap('删除')
    await pause()
    await tap('删除')
    await deletion.deliver()
    await see('操作成功')
    await gone('小满农场')
    expect(sentTo('cart/delCart')).toEqual([{ cart_ids: '1,2,3' }])
  })

  // The host has deleted the lines by then, so they must go in spite of the error shown.
  test('lines leave although the answer to their deletion is lost', async () => {
    const { tap, see, gone } = await openCart()
    await tap('管理')
    await tap('小满农场')
    loseReply('cart/delCart')
    await tap('删除')
    await see('网络异常，请检查网络')
    await gone('小满农场')
  })

  test('a refused delete keeps lines and ticks', async () => {
    const { tap, see } = await openCart()
    await tap('管理')
    await use('青提', '选择')
    nextCall('cart/delCart')
    await tap('删除')
    await see('操作失败')
    expect(isTicked('青提')).toBe(true)
  })
})

describe('checking out', () => {
  test('three shops are ordered once with the last quantities, and leave the cart', async () => {
    const { tap, see, press, sentTo } = await openCart()
    // An empty choice must not leave an order behind in the storage.
    await tap('结算(0)')
    expect(localStorage.orderGoodsArr).toBeUndefined()
    const words = ['青提', '鲜花饼', '吉他']
    // Ticked from last to first, so that the expected order of goods shows the cart's order and
    // not that of the taps.
    for (const word of words.toReversed()) await use(word, '选择')
    await use('青提', '增加')
    await user.dblClick(await see('结算(3)'))
    await see('提交订单')
    expect(JSON.parse(localStorage.orderGoodsArr)).toEqual({
      source: 'mall',
      buy_type: 'cart',
      goods_arr: words.map((word, i) => ({
        goods_id: saved(word)!.goods,
        sku_id: saved(word)!.sku,
        count: [2, 3, 1][i],
      })),
    })
    await see('¥89.70')
    await settle()
    await press('提交订单')
    await see('选择支付方式')
    expect(sentTo('order/confirmSubmit')).toHaveLength(1)
    expect(words.map(saved)).toEqual([undefined, undefined, undefined])
    const { goBack } = await import('@/kit/pages')
    await goBack()
    await see('结算(0)')
    // Seven lines less the three ordered.
    await vi.waitFor(() => expect(rows()).toHaveLength(4))
  })

  test('without a region the region page comes first, whatever is ticked', async () => {
    const { tap } = await openCart(nonMember)
    // Nothing is ticked, yet the region page opens: the region is checked before the choice.
    await tap('结算(0)')
    await isAt('template/set_region/set_region')
  })
})

test('a cart that cannot be read is not shown as empty', async () => {
  const { see, tap } = await openApp('#/pages/cart/cart', { as: '13800000002' })
  // The first read fails and must offer a reload instead of the empty text. Only the second read
  // finds that this user's cart really is empty.
  nextCall('cart/index', { does: 'http500' })
  await tap('重新加载')
  await see('购物车还是空的')
})

// The host may send null, or an empty text in place of the list. Each row reaches the test as one
// array, hence the destructuring.
test.for([[null], [{ goods_list: '' }]])('a cart of %j is empty', async ([data]) => {
  const { see, tap } = await openCart()
  changeReplyOnce('cart/index', () => data)
  await tap('管理')
  await see('购物车还是空的')
})
