/*
 * Drives the details pages of four kinds of goods in a running app against the sandbox host, and
 * checks their prices, the quantity sheet, the way to the checkout, sharing, red packets and
 * buying groups. A kind selects both the sandbox record and the page address, so a test can change
 * the very record its page is about to load. Such changes, like held or refused replies, have to
 * be in place before the host's answer is used. Outcomes are read from the visible document, from
 * localStorage and from the requests that reached the host.
 */
import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { stepCountExactly } from '@/areas/mall/goods/count'
import { goodsNamed } from '../../sandbox/areas/mall/goods'
import { buyingGroups } from '../../sandbox/areas/promotion/groupBuy/groups'
import { isAt } from '../support/address'
import { isShown, openApp, settle, shopper } from '../support/app'
import { changeReplyOnce, numbersAsTexts } from '../support/changeReply'
import { holdReply } from '../support/holdReply'
import { logInAgain } from '../support/logInAgain'
import { nextCall, refuseOnce } from '../support/presets'

const partner = '13800000003'
const withoutRegion = '13800000006'
/**
 * Each key doubles as the folder in the page address, and each title finds the matching sandbox
 * record.
 */
const samples = { integral: '保温杯', hbhl: '晴雨伞', ypjz: '云雾绿茶', cbean: '土蜂蜜 12瓶' }
type Kind = keyof typeof samples

const goodsOf = (kind: Kind) => goodsNamed(samples[kind])
/**
 * `moreQuery` has to begin with an ampersand because the id already opens the query. Without `as`
 * the page is opened by a guest.
 */
const open = (kind: Kind, as?: string, moreQuery = '') =>
  openApp(`#/pages/${kind}/goodsDetails?id=${goodsOf(kind).id}${moreQuery}`, { as })
/**
 * A key that was never written reads as undefined; the text 'null' takes its place so that the
 * parse gives null instead of throwing.
 */
const stored = (key: string) => JSON.parse(localStorage[key] ?? 'null')
/**
 * Pages lower in the stack can stay in the document, so hidden prices must be filtered out.
 */
const prices = () => [...document.querySelectorAll('.price')].filter(isShown).map(price => price.textContent)
const showsPrice = (text: string) => vi.waitFor(() => expect(prices()).toContain(text))
/**
 * A sheet counts as closed once its leave transition has started, not only when its style hides
 * it. It must have been rendered before, or the query finds nothing and the call throws.
 */
const isSheetOpen = () =>
  !document.querySelector('.van-popup:has(.quantity-stepper)')!.matches('[style*="none"], [class*="-leave"]')

describe('buying', () => {
  // All three addresses carry the same hid, source and sid. Only hbhl hands hid on to its
  // checkout, and the stored source is the one of the kind, not scan_pay. hbhl starts at two
  // pieces, the others at one.
  test.each([
    ['integral', shopper, '立即兑换', '2600积分', 'integral', '', 1],
    ['hbhl', shopper, '立即购买', '¥35.00', 'rhl', '?hid=7', 2],
    ['cbean', partner, '立即购买', '¥708.00', 'daili', '', 1],
  ] as const)(
    '%s goods reach the checkout at the price of their page',
    async (kind, as, button, price, source, query, count) => {
      const { press, see } = await open(kind, as, '&hid=7&source=scan_pay&sid=1')
      await showsPrice(price)
      if (kind === 'hbhl') await press('关闭红包')
      await press(button)
      await see('购买数量')
      // The first press only opens the sheet; the second, on the button of the same name, confirms
      // the quantity.
      await press(button)
      await isAt(`order/confirmation_of_order${query}`)
      const { id, skus } = goodsOf(kind)
      expect(stored('orderGoodsArr')).toEqual({
        source,
        buy_type: 'now',
        goods_arr: [{ goods_id: id, sku_id: skus[0]!.id, count }],
      })
      expect((await see(`x${count}`)).parentElement!.textContent).toContain(price)
      expect(isSheetOpen()).toBe(kind === 'hbhl')
      const { stack } = await import('@/kit/pages')
      // The goods page and the checkout: neither may be on the stack twice.
      expect(stack).toHaveLength(2)
    },
  )

  // The order is stored only after login and region are settled, so `stored` must still give null
  // here. The last column differs for cbean alone, whose sheet closes on the way to the login but
  // not on the way to the region.
  test.each([
    ['integral', undefined, 'login/login', true],
    ['hbhl', undefined, 'login/login', true],
    ['cbean', undefined, 'login/login', false],
    ['integral', withoutRegion, 'template/set_region/set_region', true],
    ['hbhl', withoutRegion, 'template/set_region/set_region', true],
    ['cbean', withoutRegion, 'template/set_region/set_region', true],
  ] as const)('%s goods send %s to %s first; the sheet stays open: %s', async (kind, as, address, stays) => {
    const { press, see } = await open(kind, as)
    if (kind === 'hbhl' && as) await press('关闭红包')
    await press(/^立即/)
    await see('购买数量')
    await press(/^立即/)
    await isAt(address)
    expect([isSheetOpen(), stored('orderGoodsArr')]).toEqual([stays, null])
  })

  // The plus button does not round: 2.5 becomes 3.5 and is refused as no whole number. At 9999,
  // above the stock, it adds nothing, and the confirmation is refused instead. The pages are
  // opened by guests, so a missing check would show as a move to the login.
  test.each([
    ['integral', '2.5', '3.5', '购买数量需为正整数'],
    ['integral', '9999', '9999', '购买数量不得大于库存'],
    ['cbean', '9999', '9999', '购买数量不得大于库存'],
  ] as const)(
    '%s goods: %s and plus make %s, which is refused before the login',
    async (kind, typed, stepped, text) => {
      const { press, see } = await open(kind)
      await press(/^立即/)
      const field = await screen.findByRole<HTMLInputElement>('textbox', { name: '购买数量' })
      await user.clear(field)
      await user.type(field, typed)
      await user.click(screen.getByLabelText('增加'))
      expect(field.value).toBe(stepped)
      await press(/^立即/)
      await see(text)
      // Gives a wrong move to another page time to happen before the address is checked.
      await settle()
      expect(location.hash).toContain('goodsDetails')
    },
  )

  // A step that would leave the range is dropped: 1 - 1 stays 1, and 5 + 1 stays 5. Typed text is
  // otherwise counted exactly, so '-3' plus one gives -2 rather than being lifted to 1, and an
  // empty field counts as zero.
  test.each([
    ['2.5', -1, 1.5],
    ['-3', 1, -2],
    ['', 1, 1],
    [1, -1, 1],
    [5, 1, 5],
  ] as const)('points: %j and %i more, of five, make %j', (count, by, result) =>
    expect(stepCountExactly(count, by, 5)).toBe(result),
  )
})

describe('sharing', () => {
  // An undefined `ext` also matches a request that has no such field, since toEqual ignores
  // undefined properties.
  test.each([
    ['integral', '', 'integral_goods', undefined],
    ['hbhl', '', 'rhl_goods', undefined],
    ['ypjz', '&pinId=1', 'pin_goods', '{"pinId":1}'],
  ] as const)(
    '%s goods: an early tap opens the sheet, and the picture is sent unchanged',
    async (kind, query, source, ext) => {
      const { press, tap, see, asked, sentTo } = await open(kind, shopper, query)
      const { id, pictures } = goodsOf(kind)
      // Alters the sandbox record itself while the page still waits for it. The query at the end
      // must survive into the stored share data and the request to the phone.
      pictures[0] += '?x-oss-process=style/big'
      const image = `${location.origin}/files/${pictures[0]}`
      const calls = vi.spyOn(globalThis, 'fetch')
      const goods = holdReply('goods/detail')
      // Pressed while the goods are still held back, so the tap has to be remembered until they
      // arrive.
      await press('分享')
      await goods.deliver()
      await see('微信好友')
      await vi.waitFor(() => expect(stored('shareData')).toMatchObject({ source: kind, id, image }))
      expect(screen.queryAllByText('生成海报')).toHaveLength(kind === 'integral' ? 1 : 0)
      expect(sentTo('share/url')).toEqual([{ source_key: String(id), source, ext }])
      expect(calls.mock.calls.find(([url]) => String(url).includes('share/url'))![1]!.method).toBe('POST')
      if (kind === 'hbhl') await press('关闭红包')
      await tap('微信好友')
      const path = `/pages/tabBar/index?codeNew=${stored('shareData').codeNew}`
      await vi.waitFor(() => expect(asked.at(-1)!.fields).toMatchObject({ image, path }))
    },
  )

  test('a group without a numeric id is shared without one', async () => {
    // The query decodes to `1}`, which is no number, so the request must go out without `ext`.
    const { sentTo } = await open('ypjz', shopper, '&pinId=1%7D')
    await vi.waitFor(() =>
      expect(sentTo('share/url')).toEqual([{ source_key: expect.any(String), source: 'pin_goods' }]),
    )
  })

  test('each poster of points goods is drawn anew with a new code', async () => {
    const draw = vi.fn().mockResolvedValue('blob:1')
    // Unlike vi.mock, doMock is not hoisted and affects only later imports, so it has to run
    // before the app is opened. It is undone afterwards to keep the stub out of other tests.
    vi.doMock('@/common/share/canvas', () => ({ drawOn: draw }))
    onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
    const { press, tap, gone, sentTo } = await open('integral', shopper)
    await vi.waitFor(() => expect(sentTo('share/url')).toHaveLength(1))
    for (const times of [1, 2]) {
      await press('分享')
      await tap('生成海报')
      await tap('保存到相册')
      await gone('保存到相册')
      // Opening the page already fetched one code, so the first poster makes two requests and the
      // second makes three.
      expect([draw.mock.calls.length, sentTo('share/url').length]).toEqual([times, times + 1])
    }
  })
})

describe('red-packet goods', () => {
  const quantity = () => screen.getByLabelText(/^修改数量/).textContent
  // Several radio groups may be checked at once; the last one holds the quantity tags.
  const currentTag = () => screen.getAllByRole('radio', { checked: true }).at(-1)!.textContent.trim()

  test('the first packet stays under the programme page, lets a back press pass, and comes once', async () => {
    // Starting from the cart puts a page under the goods page, to which a back press can return.
    const { see, press, back, gone, sentTo } = await openApp('#/pages/cart/cart', { as: shopper })
    await see('管理')
    const { openPage } = await import('@/kit/pages')
    const { id } = goodsOf('hbhl')
    await openPage('pages/hbhl/goodsDetails', { id, liveId: 4 })
    await see('8.88')
    expect(sentTo('goods_redbag_hl/goodsAmount')).toEqual([{ goods_id: String(id), live_id: '4' }])
    await press('查看红包')
    await isAt(`hbhl/hbhl?id=${id}`)
    back()
    await see('恭喜获得现金红包')
    // The packet is open again at this point, yet one back press must leave the page instead of
    // merely closing the packet.
    back()
    await see('管理')
    await openPage('pages/hbhl/goodsDetails', { id })
    await showsPrice('¥35.00')
    await settle()
    await gone('恭喜获得现金红包')
  })

  test('tags, steps and the prompt set the quantity; the cart leaves the sheet open', async () => {
    const { see, press, tap, gone, sentTo } = await open('hbhl', shopper)
    // Has to be set before the page receives its goods, because the page works with the stock from
    // that reply.
    goodsOf('hbhl').skus[0]!.stock = 4
    const typeQuantity = async (text: string) => {
      await press('修改数量')
      const field = await screen.findByRole<HTMLInputElement>('textbox', { name: '请输入' })
      // The prompt starts from the quantity on show, also after a refused entry.
      expect(field.value).toBe(quantity())
      await user.clear(field)
      await user.type(field, `${text}{Enter}`)
      await gone('请输入')
    }
    await press('关闭红包')
    await press(/选择规格/)
    await user.click(await see('1把尝鲜'))
    // Tapping the tag for one piece changes nothing: the choice stays at two.
    expect([currentTag(), quantity()]).toEqual(['2把家用', '2'])
    await tap('5把送礼')
    await press('增加')
    expect([currentTag(), quantity()]).toEqual(['5把送礼', '6'])
    // With four in stock, typing 5 is refused and 4 is accepted; the plus after it leaves 4
    // standing.
    await typeQuantity('5')
    await see('输入有误')
    await typeQuantity('4')
    await user.click(screen.getByLabelText('增加'))
    expect([currentTag(), quantity()]).toEqual(['5把送礼', '4'])
    await tap('加入购物车')
    await see('成功加入购物车')
    expect([sentTo('cart/store')[0]!.goods_num, isSheetOpen()]).toEqual(['4', true])
  })

  test('tags and the stock count also where numbers come as texts', async () => {
    const { press } = await openApp('#/pages/cart/cart', { as: shopper })
    const { openPage } = await import('@/kit/pages')
    await settle()
    goodsOf('hbhl').skus[0]!.stock = 3
    // Registered before the page opens, so that its first reply has texts for numbers. A quantity
    // of '2' must step to 3, not be joined to '21', and then stop at the stock of 3.
    changeReplyOnce('goods/detail', numbersAsTexts)
    await openPage('pages/hbhl/goodsDetails', { id: goodsOf('hbhl').id })
    await press('关闭红包')
    await press('立即购买')
    await press('增加')
    await user.click(screen.getAllByLabelText('增加').at(-1)!)
    expect([currentTag(), screen.getAllByLabelText(/^修改数量/).at(-1)!.textContent]).toEqual(['2把家用', '3'])
  })

  test('a login on the way to the checkout keeps the chosen quantity and does not ask for the packet again', async () => {
    const { press, tap, sentTo } = await open('hbhl')
    await press('立即购买')
    await tap('5把送礼')
    await press('立即购买')
    await tap('已阅读并同意')
    await tap('微信登录')
    // The second request shows that the page reloaded its goods after the login; the chosen tag
    // and quantity have to outlast that.
    await vi.waitFor(() => expect(sentTo('goods/detail')).toHaveLength(2))
    await settle()
    expect([currentTag(), quantity()]).toEqual(['5把送礼', '5'])
    expect(sentTo('goods_redbag_hl/goodsAmount')).toHaveLength(1)
  })

  test('without the programme’s price the sign stands alone, and nothing is said', async () => {
    const { see, gone } = await open('hbhl', shopper)
    refuseOnce('goods_redbag_hl/goodsAmount', '活动已结束')
    await see('快递：包邮')
    await settle()
    // The page still renders its other details, and the refusal's message must not surface.
    expect(prices()).toEqual(['¥'])
    await gone('活动已结束')
  })
})

describe('group goods', () => {
  test('cannot be joined until the group has come; a guest logs in on the way', async () => {
    const { see, tap, gone } = await open('ypjz', undefined, '&pinId=1')
    // Half an hour past 100 hours, so the countdown reads 100:30 or, a moment later, 100:29. Hours
    // are not turned into days.
    buyingGroups.get(1)!.endsAt = Date.now() + 100.5 * 3_600_000
    const group = holdReply('goods_pin/pinShow')
    // Until the group arrives the button reads as already joined, and clicking it must do nothing.
    await user.click(await see('已参加'))
    await group.deliver()
    await see('5人团')
    await see('￥3.00')
    await see(/^100:(29|30):\d\d$/)
    await tap('选择规格：')
    await gone('购买数量')
    // Neither the early click nor the tap on the specification may have stored an order.
    expect(stored('ypjzGoodsInfo')).toBeNull()
    await tap('我要拼团')
    await isAt('login/login')
    await logInAgain(2)
    await isAt('ypjz/confirmation_of_order')
    for (const text of [goodsOf('ypjz').title, '阿岚茶室', /翠湖南路12号/]) await see(text)
    await showsPrice('¥99.00')
  })

  test.each([
    ['joined', 2, '距离拼团结束仅剩', '已参加'],
    ['over', 3, '拼团已结束', '我要拼团'],
  ])('a group that is %s', async (_, pinId, countdown, button) => {
    const { see } = await open('ypjz', shopper, `&pinId=${pinId}`)
    await see(countdown)
    await see(button)
  })

  // The end shown by the countdown does not block the button: the same group 3 that reads as over
  // still leads to the confirmation.
  test('on a phone whose clock is ahead, a group can still be joined', async () => {
    const { see, tap } = await open('ypjz', shopper, '&pinId=3')
    await see('拼团已结束')
    await tap('我要拼团')
    await isAt('ypjz/confirmation_of_order')
  })

  test('an unknown group says so and gives way to the programme’s home', async () => {
    const { see } = await open('ypjz', shopper)
    await see('该拼团不存在')
    await isAt('ypjz/ypjz')
    const { stack } = await import('@/kit/pages')
    // The programme's home replaces the goods page, so going back cannot return to the unknown
    // group.
    expect(stack).toHaveLength(1)
  })

  test('a group that goes unanswered can be asked for again', async () => {
    const { see, tap } = await open('ypjz', shopper, '&pinId=1')
    nextCall('goods_pin/pinShow', { does: 'http500' })
    await see('网络异常，请检查网络')
    await tap('刷新')
    await see('我要拼团')
  })
})
