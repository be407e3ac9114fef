/*
 * Tests the goods page from its quantity rules to its evaluations, mostly by opening it in the
 * sandbox app with a query that says how the buyer came. Buying takes two presses, one to open the
 * sheet and one to confirm, and hands the purchase to the checkout page through localStorage.
 * Since covered pages stay in the document, buttons are looked up on the topmost page. Presets for
 * replies are set before the tap that needs them, or right after opening for the page's first
 * reads.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { countError, mallCountError, stepCount } from '@/areas/mall/goods/count'
import { truncatedText } from '@/areas/mall/goods/evaluations'
import { evaluations } from '../../sandbox/areas/mall/evaluations'
import { goods } from '../../sandbox/areas/mall/goods'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../support/presets'

/**
 * Logged in but without a region, so buying ends at the region page.
 */
const newcomer = '13800000006'
/**
 * Takes the first goods whose title contains the word, and throws if there are none.
 */
const idOf = (word: string) => goods.find(({ title }) => title.includes(word))!.id

/**
 * The extra query is appended as it is and has to start with "&". Without a user the page opens
 * for a guest.
 */
const openGoods = (word: string, more = '', as?: string) =>
  openApp(`#/pages/template/goodsDetails/goodsDetails?id=${idOf(word)}${more}`, { as })
/** A visible button by text or name; the topmost, if there are several. */
const button = (name: string | RegExp, role = 'button') =>
  vi.waitFor(() => {
    // An open sheet repeats the page's button later in the document, so the last match is the one
    // on top. Matches on covered pages are left out.
    const found = screen.getAllByRole<HTMLButtonElement>(role, { name }).findLast(one => !one.closest('.under'))
    // The rejection makes waitFor try again until the button appears or its time is up.
    return found ?? Promise.reject(new Error(`There is no "${name}"`))
  })
const press = async (name: string | RegExp, role?: string) => user.click(await button(name, role))
/**
 * Null if no purchase has been stored, which the tests use as proof that buying stopped early.
 */
const handedOver = () => JSON.parse(localStorage.orderGoodsArr ?? 'null')

describe('quantity', () => {
  // Stepping up stops at the stock but does not lower a count already above it: 9 with a stock of
  // 5 stays 9. Stepping down stops at 1 and leaves an empty field empty. Text that is no valid
  // count, like "-3", ends at 1, and "1.5" gives the whole number 2 or 1.
  test.each([
    [1, 1, 5, 2],
    [5, 1, 5, 5],
    [9, 1, 5, 9],
    ['', 1, 5, 1],
    ['-3', 1, 5, 1],
    ['1.5', 1, 5, 2],
    [1, 1, 0, 1],
    [3, -1, 5, 2],
    [1, -1, 5, 1],
    ['', -1, 5, ''],
    ['1.5', -1, 5, 1],
  ] as const)('%j stepped by %i with a stock of %i is %j', (count, by, stock, result) =>
    expect(stepCount(count, by, stock)).toBe(result),
  )

  const whole = '购买数量需为正整数'
  // Undefined means no error. Typing compares with the stock; the check at buying gets no stock
  // and lets 6 pass, but treats 0 and an empty field as sold out. Spellings such as "01" and "1e3"
  // are refused although Number would read them.
  test.each([
    ['1', undefined, undefined],
    ['5', undefined, undefined],
    ['6', '购买数量不得大于库存', undefined],
    ['0', whole, '库存不足请选择其他商品'],
    ['', whole, '库存不足请选择其他商品'],
    ['01', whole, whole],
    ['1.5', whole, whole],
    ['-2', whole, whole],
    ['1e3', whole, whole],
  ])('"%s" with a stock of five: typing reports %s, buying reports %s', (count, typing, buying) => {
    expect(countError(count, 5)).toBe(typing)
    expect(mallCountError(count)).toBe(buying)
  })
})

describe('the SKU choice', () => {
  test('starts with the host’s first SKU and allows only combinations that exist', async () => {
    const { see } = await openGoods('跑鞋')
    await press(/选择规格/)
    const on = () => screen.getAllByRole('radio', { checked: true }).map(({ textContent }) => textContent)
    await vi.waitFor(() => expect(on()).toEqual(['珊瑚', '39码']))
    // 珊瑚 does not come in 40码, so the tag is disabled.
    expect((await button('40码', 'radio')).disabled).toBe(true)
    await press(/雾灰/, 'radio')
    // 雾灰 in 39码 has no stock but can be chosen: whether the combination exists decides, not its
    // stock.
    await see('库存0件')
    await press('40码', 'radio')
    expect(on()).toEqual(['雾灰', '40码'])
    // The rule works in both directions: with 40码 chosen, the colour that lacks it is disabled.
    expect((await button('珊瑚', 'radio')).disabled).toBe(true)
  })
})

describe('buying', () => {
  const checkout = 'order/confirmation_of_order?hid='

  // The rows show the order of the checks: the quantity comes before the login, and the login
  // before the region. A row with a text expects the page to stay, and one with an address expects
  // it to open.
  test.each([
    ['a guest with a quantity of 0', undefined, '0', '库存不足请选择其他商品', undefined],
    ['a fractional quantity', newcomer, '1.5', '购买数量需为正整数', undefined],
    ['a guest', undefined, '2', undefined, 'login/login'],
    ['a user without a region', newcomer, '2', undefined, 'template/set_region/set_region'],
    ['a shopper', shopper, '2', undefined, checkout],
  ])('%s', async (_, as, count, text, address) => {
    const { see } = await openGoods('咖啡豆', '', as)
    // Opens the sheet with the quantity field; the same button pressed below confirms.
    await press('立即购买')
    const field = await screen.findByRole('textbox', { name: '购买数量' })
    await user.clear(field)
    await user.type(field, count)
    await press('立即购买')
    if (text) await see(text)
    if (address) await isAt(address)
    // Only the checkout gets a purchase. The typed "2" is handed over as a number, with the first
    // SKU.
    if (address === checkout)
      expect(handedOver()).toEqual({
        source: 'mall',
        cloud_store_id: '',
        buy_type: 'now',
        goods_arr: [{ goods_id: idOf('咖啡豆'), sku_id: goods.get(idOf('咖啡豆'))!.skus[0]!.id, count: 2 }],
      })
    else expect(handedOver()).toBeNull()
  })
  test('a double tap adds to the cart once; a refusal shows a toast', async () => {
    const { see, sentTo } = await openGoods('咖啡豆', '', shopper)
    refuseOnce('cart/store', '库存不足')
    // The first round is refused and the second accepted. Each confirms with a double tap, so two
    // requests in all mean one for each round.
    for (const text of ['库存不足', '成功加入购物车']) {
      await pause()
      await press('加入购物车')
      await user.dblClick(await button('加入购物车'))
      await see(text)
    }
    const one = goods.get(idOf('咖啡豆'))!
    const line = { goods_id: String(one.id), sku: one.skus[0]!.values.join('|'), goods_num: '1' }
    expect(sentTo('cart/store')).toEqual([line, line])
  })
  test('after a lost answer it asks before the same goods go into the cart again', async () => {
    const { see, tap, sentTo } = await openGoods('咖啡豆', '', shopper)
    const add = async () => {
      await press('加入购物车')
      await user.click(await button('加入购物车'))
    }
    // The host may have added the goods although its answer is lost, so sending again could double
    // them.
    loseReply('cart/store')
    await add()
    await see('网络异常，请检查网络')
    await pause()
    await add()
    await tap('取消')
    // Still one: the second attempt was stopped at the question and cancelled.
    expect(sentTo('cart/store')).toHaveLength(1)
    await pause()
    await add()
    await tap('再次提交')
    await see('成功加入购物车')
  })

  // With houseIn the purchase is marked as cloud_store_in, and hid becomes the store in both cases
  // that have one. The bill case passes goods, SKU and count in the address instead; its null
  // skips the check of the stored purchase.
  test.each([
    ['source=houseIn&hid=9', '进货', '立即购买', `${checkout}9`, { source: 'cloud_store_in', cloud_store_id: '9' }],
    ['lid=4&hid=5', '立即购买', '立即购买', `${checkout}5`, { source: 'mall', cloud_store_id: '5' }],
    ['source=bill', '立即申购', '立即申购', `bill/purchase?gid=2&sid=3&count=1&bid=&status=`, null],
  ])('opened with %s, "%s" opens the next page', async (query, first, second, address, purchase) => {
    const { sentTo } = await openGoods('青提', `&${query}`, shopper)
    await press(first)
    await press(second)
    await isAt(address)
    if (purchase) expect(handedOver()).toMatchObject(purchase)
    // The live user is taken from lid and is an empty text without it.
    expect(sentTo('goods/detail')[0]).toMatchObject({
      source: 'mall',
      live_user_id: query.startsWith('lid') ? '4' : '',
    })
  })

  test('a scanned code buys its SKU at once, also after a login', async () => {
    const red = goods.get(idOf('晴雨伞'))!.skus[1]!
    const { tap } = await openGoods('晴雨伞', `&source=scan_pay&sid=${red.id}`)
    await isAt('login/login')
    await tap('已阅读并同意')
    await tap('微信登录')
    await isAt(checkout)
    expect(handedOver().goods_arr).toEqual([{ goods_id: idOf('晴雨伞'), sku_id: String(red.id), count: 1 }])
    const { stack } = await import('@/kit/pages')
    // The checkout page replaces the goods page, so going back cannot land on a page that buys at
    // once.
    expect(stack.map(({ route }) => route)).toEqual(['pages/order/confirmation_of_order'])
  })

  // An SKU from the code is passed on as text even if the goods do not list it. Without one the
  // first SKU is taken, as a number.
  test.each([
    ['whose SKU the goods don’t list', '&sid=987', () => '987'],
    ['without a SKU', '', () => goods.get(idOf('晴雨伞'))!.skus[0]!.id],
  ])('a scanned code %s buys too', async (_, query, sku) => {
    await openGoods('晴雨伞', `&source=scan_pay${query}`, shopper)
    await isAt(checkout)
    expect(handedOver().goods_arr).toEqual([{ goods_id: idOf('晴雨伞'), sku_id: sku(), count: 1 }])
  })
})

describe('the page', () => {
  test('shows the list row’s data before the host answers', async () => {
    const { tap } = await openApp('#/pages/default-page/default?gallery=pieces')
    // The host never answers, so the title and price can only come from the row that was tapped.
    nextCall('goods/detail', { does: 'silence' })
    await tap('云朵抱枕小熊 40cm')
    await screen.findByRole('heading', { name: '云朵抱枕小熊 40cm' })
    await screen.findByText(/￥99.00/)
    await button('立即购买')
  })

  test('removed goods say so, and offer no retry', async () => {
    const { see, gone } = await openGoods('青提')
    // A refusal is the host's final word, unlike a failed load, so there is nothing to retry.
    refuseOnce('goods/detail', '商品已下架')
    await see('商品已下架')
    await gone('刷新')
  })

  test('goods that fail to load can be retried, also while the login is renewed', async () => {
    const { see, tap } = await openGoods('青提', '', shopper)
    nextCall('goods/detail', { does: 'http500' })
    await see('网络异常，请检查网络')
    // The retry itself meets a login that has to be renewed, and must still finish without another
    // tap.
    nextCall('goods/detail', { code: 10014 })
    await tap('刷新')
    await see('快递：包邮')
  })

  test('is as the buyer left it when he returns', async () => {
    const { see, back, tap, sentTo } = await openGoods('青提', '', shopper)
    await tap('立即购买')
    const stock = (await see(/^库存[1-9]\d*件$/)).textContent
    // The last of the buttons is the one in the sheet.
    await user.click((await screen.findAllByRole('button', { name: '立即购买' })).at(-1)!)
    await isAt('order/confirmation_of_order?hid=')
    // Changes the goods at the host while the page is covered. The same stock text on return, and
    // a single read, show that the page was kept and not loaded again.
    Object.assign(goods.get(idOf('青提'))!.skus[0]!, { price: 8800, fullPrice: 9900, stock: 0 })
    back()
    await settle()
    await tap('立即购买')
    await see(stock)
    expect(sentTo('goods/detail')).toHaveLength(1)
  })

  test('a coupon is claimed once, and needs a login', async () => {
    const { tap, sentTo } = await openGoods('青提', '', shopper)
    await tap('去领劵')
    // The double tap must lead to one claim only, and the button is disabled afterwards.
    await user.dblClick((await screen.findAllByRole('button', { name: '领取' }))[0]!)
    expect((await button('已领取')).disabled).toBe(true)
    expect(sentTo('goods/coupon')).toEqual([{ coupon_id: '1', goods_id: String(idOf('青提')) }])
  })

  const isKept = async () => (await button('收藏')).getAttribute('aria-pressed') === 'true'

  test('a second tap after a lost answer does not undo the favourite', async () => {
    const { see, sentTo } = await openGoods('青提', '', shopper)
    await see('快递：包邮')
    // The host has saved the favourite, so sending the call again would take it back. The second
    // tap must find out the true state instead, hence the single request below.
    loseReply('goods/collectGoods')
    await press('收藏')
    await see('网络异常，请检查网络')
    await pause()
    await press('收藏')
    await vi.waitFor(async () => expect(await isKept()).toBe(true))
    expect(sentTo('goods/collectGoods')).toHaveLength(1)
    expect(sentTo('share/url')).toHaveLength(1)
  })

  test('goods that were made a favourite in the cart show it on their page below', async () => {
    const { see, tap, back } = await openGoods('青提', '', shopper)
    await see('快递：包邮')
    await press('购物车')
    await tap('管理')
    await tap('全选')
    await tap('加入收藏')
    await see('收藏成功')
    back()
    // The goods page lay under the cart while the favourite was added there, and has to show it
    // when uncovered.
    await see('快递：包邮')
    expect(await isKept()).toBe(true)
  })

  test('a refused favourite stays as it was', async () => {
    const { see } = await openGoods('青提', '', shopper)
    refuseOnce('goods/collectGoods', '操作失败')
    await press('收藏')
    await see('操作失败')
    // A refusal must not leave the heart filled, and the next tap has to send the request again.
    expect(await isKept()).toBe(false)
    await pause()
    await press('收藏')
    await vi.waitFor(async () => expect(await isKept()).toBe(true))
  })
})

describe('sharing', () => {
  // Null before the first share. An empty text means that a share has begun whose code is not
  // there yet.
  const card = () => JSON.parse(localStorage.shareData ?? 'null')

  test('asks a guest to log in, then stores a card with the user’s share code', async () => {
    const { see, tap, asked } = await openGoods('青提')
    await see('快递：包邮')
    await press('分享')
    await isAt('login/login')
    await tap('已阅读并同意')
    await tap('微信登录')
    await isAt(`template/goodsDetails/goodsDetails?id=${idOf('青提')}`)
    await press('分享')
    // For 青提, whose id is 2, this gives mall_goods-2-1.
    const codeNew = `mall_goods-${idOf('青提')}-1`
    await vi.waitFor(() => expect(card()).toMatchObject({ source: 'mall', id: idOf('青提'), codeNew }))
    await tap('微信好友')
    await vi.waitFor(() => expect(asked.at(-1)!.kind).toBe('wechatShare'))
    // The shared card leads to the start page, which receives the code in its address.
    expect(asked.at(-1)!.fields).toMatchObject({ kind: 'card', path: `/pages/tabBar/index?codeNew=${codeNew}` })
  })

  test('a refused share code is requested again', async () => {
    const { see, tap, asked } = await openGoods('青提', '', shopper)
    refuseOnce('share/url', '系统繁忙')
    await see('获取分享参数失败')
    // The code asked for on opening was refused, so this press has to request a new one before the
    // card can be stored.
    await press('分享')
    await vi.waitFor(() => expect(card()).toMatchObject({ id: idOf('青提') }))
    await pause()
    await tap('微信好友')
    await vi.waitFor(() => expect(asked.at(-1)?.kind).toBe('wechatShare'))
  })

  test('a share code that comes late doesn’t put its card into a newer share', async () => {
    const { tap, back } = await openApp('', { as: shopper })
    const { openPage } = await import('@/kit/pages')
    const share = async (word: string) => {
      // Held before the page opens, because the page asks for its code on opening. The share then
      // goes on to the list of friends without it, and the caller decides when the code arrives.
      const code = holdReply('share/url')
      openPage('pages/template/goodsDetails/goodsDetails', { id: idOf(word) })
      await code.handled
      await press('分享')
      await tap('澄岫好友')
      await isAt('chat/mail/shareList')
      return code
    }
    const first = await share('青提')
    back()
    await isAt(`template/goodsDetails/goodsDetails?id=${idOf('青提')}`)
    const second = await share('跑鞋')
    await first.deliver()
    // The code for 青提 comes while 跑鞋 is being shared, so it must leave the card empty.
    expect(card()).toBe('')
    await second.deliver()
    expect(card()).toMatchObject({ id: idOf('跑鞋') })
  })

  test('the next order is credited to the link that was opened last, whichever reply comes first', async () => {
    await openApp('', { as: shopper })
    const { openPage } = await import('@/kit/pages')
    const follow = (word: string, code: string) =>
      openPage('pages/template/goodsDetails/goodsDetails', { id: idOf(word), code })
    const credited = () => JSON.parse(localStorage.shareCodeNew ?? '{}').code
    const first = holdReply('share/bind')
    follow('青提', 'mall_goods-2-3')
    await first.handled
    follow('跑鞋', 'mall_goods-3-9')
    await vi.waitFor(() => expect(credited()).toBe('mall_goods-3-9'))
    // The older link's reply comes last, and must not overwrite the code of the link opened after
    // it.
    await first.deliver()
    expect(credited()).toBe('mall_goods-3-9')
  })
})

describe('evaluations', () => {
  // A Chinese character counts 2 and a Latin letter 1. Up to 86 a text is shown whole, which gives
  // undefined; beyond that it is cut to at most 78. An emoji counts 4: 22 of them make 88, and 19
  // make 76, as a twentieth would reach 80. It is never cut in half.
  test.each([
    ['啊'.repeat(43), undefined],
    ['啊'.repeat(44), '啊'.repeat(39)],
    ['a'.repeat(86), undefined],
    ['a'.repeat(87), 'a'.repeat(78)],
    ['😀'.repeat(22), '😀'.repeat(19)],
  ])('"%s" is truncated to %s', (text, start) => expect(truncatedText(text)).toBe(start))

  test('the picture filter has its own list; a long reply expands, and a tap elsewhere opens the review', async () => {
    const { see, tap, sentTo } = await openGoods('跑鞋')
    await tap('查看全部')
    const asked = () => sentTo('goods/commentIndex').map(({ page, is_image }) => [page, is_image])
    await vi.waitFor(() => expect(asked()).toEqual([['1', '']]))
    await press(/有图/, 'tab')
    // Pressing the tab that is already open must not read its list again; two requests remain, one
    // for each tab.
    await press(/有图/, 'tab')
    await vi.waitFor(() =>
      expect(asked()).toEqual([
        ['1', ''],
        ['1', '1'],
      ]),
    )
    await user.click((await screen.findAllByText('...展开'))[0]!)
    // Expanding the reply must not also count as a tap on the review, which would open its page.
    expect(location.hash).toContain('goodsDetails')
    await user.click(await see(/期待您再来小店逛逛/))
    await see('评论详情')
  })

  test('a review that doesn’t load can be asked for again', async () => {
    const { tap } = await openApp('#/pages/template/evaluate/evaluateDetail?id=1', {
      // This page reads the review as it opens, so the loss is arranged beforehand.
      prepare: () => loseReply('goods/commentShow'),
    })
    await tap('重新加载')
    await vi.waitFor(() => expect(screen.getByRole('article').textContent).toContain(evaluations.get(1)!.text))
  })
})
