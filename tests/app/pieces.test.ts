/*
 * Tests single components and the helpers behind them: goods lists, the choice of a region, day
 * ranges, coupons, dialog cards and the sandbox's stock. `mountComponent` opens the app on an
 * empty page, puts one component in place of that page's content and records its events. The tests
 * then tap and type as a user would, and check the texts on the screen, the requests sent and the
 * payloads emitted. Helpers without a view are called directly.
 */
import { h, markRaw, nextTick, shallowRef } from 'vue'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { goods } from '../../sandbox/areas/mall/goods'
import { takeStock } from '../../sandbox/areas/mall/stock'
import { isAt } from '../support/address'
import { openApp, settle } from '../support/app'
import { holdReply } from '../support/holdReply'
import { refuseOnce } from '../support/presets'

/**
 * Each value is a function that loads its component, so a component is imported only after the app
 * has been opened.
 */
const components = import.meta.glob<{ default: any }>('../../src/components/**/*.vue')

/** Mounts a component alone on a page. Its events are recorded as "name: payload". */
async function mountComponent(name: string, props: Record<string, unknown> = {}, ...events: string[]) {
  const phone = await openApp('#/pages/default-page/default')
  await phone.see('待开发')
  const { stack } = await import('@/kit/pages')
  // The slash makes the whole file name count: "DateFilter" can't match a name that merely ends
  // with it.
  const { default: piece } = await Object.entries(components).find(([path]) => path.endsWith(`/${name}.vue`))![1]()
  const ref = shallowRef()
  const emitted: unknown[] = []
  // Vue takes listeners as props, so "rightClick" is passed as `onRightClick` and recorded as {
  // rightClick: payload }.
  const listeners = Object.fromEntries(
    events.map(event => [
      `on${event[0]!.toUpperCase()}${event.slice(1)}`,
      (payload?: unknown) => emitted.push({ [event]: payload }),
    ]),
  )
  // `markRaw` keeps Vue from making the component definition reactive.
  Object.assign(stack[0]!, { view: markRaw({ render: () => h(piece, { ref, ...props, ...listeners }) }) })
  // The component is mounted with the next tick; before that `ref.value` is still undefined.
  await nextTick()
  return { ...phone, piece: ref.value, emitted }
}

describe('goods lists', () => {
  const guess = 'index/guess_you_like_it'
  const pages = (calls: Record<string, string>[]) => calls.map(({ page }) => page)

  test('recommended goods load one page at a time, and a tap opens the goods', async () => {
    const { see, tap, scrollDown, sentTo } = await mountComponent('GoodsListGuess')
    await see('云朵抱枕小熊 40cm')
    // Two scrolls at once must ask for page 2 only once.
    await Promise.all([scrollDown(), scrollDown()])
    expect(pages(sentTo(guess))).toEqual(['1', '2'])
    await settle()

    refuseOnce(guess, '系统繁忙')
    await scrollDown()
    await see('系统繁忙')
    await tap('加载失败，点击重试')
    // More rounds than there are pages. The requests stop at page 7, and page 3 is listed twice
    // because of the failed attempt.
    for (let i = 0; i < 9; i++) {
      await settle()
      await scrollDown()
    }
    expect(pages(sentTo(guess))).toEqual(['1', '2', '3', '3', '4', '5', '6', '7'])

    const bear = goods.find(({ title }) => title === '云朵抱枕小熊 40cm')!
    await tap(bear.title)
    await isAt(`template/goodsDetails/goodsDetails?id=${bear.id}`)
  })

  // The price is split at its dot and the decimals stay as sent, so 12.5 gets no trailing zero.
  // Text with two dots keeps only its first part.
  test.each([
    ['12.50', '12', '.50'],
    [12.5, '12', '.5'],
    ['12', '12', ''],
    ['1.2.3', '1', ''],
  ])('a price of %s in the partners’ zone reads %s and, smaller, "%s"', async (g_price, whole, decimals) => {
    const { cardModels } = await import('@/components/goods-list/cardModels')
    expect(cardModels.cbean({ g_price } as never).price).toEqual(['¥', whole, decimals])
  })
})

describe('regions', () => {
  const yunnan = { id: 530000, name: '云南省' }
  const dali = { id: 532900, name: '大理白族自治州' }
  const city = { id: 532901, name: '大理市' }

  test('a tap on a row opens the next level, and confirming needs all three', async () => {
    const { see, tap, piece, emitted } = await mountComponent('ChooseAddress', {}, 'sure')
    piece.show()
    // Nothing is chosen yet, so this only shows the message. The single event at the end proves
    // that it emitted nothing.
    await tap('确定')
    await see('请先选择省市区')
    await tap('云南省')
    await tap('大理白族自治州')
    await see('漾濞彝族自治县')
    await tap('确定')
    // The city was never tapped: 大理市 is chosen by itself once its level opens.
    expect(emitted).toEqual([{ sure: [yunnan, dali, city] }])
  })

  test('provinces that load late don’t overwrite the page’s default', async () => {
    const { see, tap, piece, emitted } = await mountComponent('ChooseAddress', {}, 'sure')
    piece.setDefault([yunnan, dali, city])
    piece.show()
    // This province isn't in the default, so seeing it proves that the list has loaded.
    await see('北京市')
    await tap('确定')
    expect(emitted).toEqual([{ sure: [yunnan, dali, city] }])
  })

  async function openRegionTree(options?: { onward: boolean }) {
    const { see } = await openApp()
    await see('商城')
    const { useRegionTree } = await import('@/common/regions')
    const tree = useRegionTree(options)
    const names = () => tree.chosen.map(({ name }) => name)
    const there = (...wanted: string[]) => vi.waitFor(() => expect(names()).toEqual(wanted))
    // Finds the row among those of the open level, so that level must be opened first.
    const row = (name: string) =>
      tree.pick((tree.rows as { id: number; name: string; pinyin: string }[]).find(one => one.name === name)!)
    await there('北京市', '选择城市', '选择区域')
    return { tree, there, row, names }
  }

  test('without onward, opening the next level selects its first row', async () => {
    const { tree, there, row } = await openRegionTree()
    // No city is chosen yet, so the third level can't be opened and the tree stays at the first.
    tree.open(2)
    expect(tree.level).toBe(0)
    row('云南省')
    expect(tree.level).toBe(0)
    tree.open(1)
    await there('云南省', '昆明市', '选择区域')
    row('大理白族自治州')
    tree.open(2)
    await there('云南省', '大理白族自治州', '大理市')
    // Opening a level again begins it anew: 大理白族自治州 gives way to the first city, and the district
    // is cleared.
    tree.open(1)
    await there('云南省', '昆明市', '选择区域')
  })

  test('a late reply for a previously chosen province is ignored', async () => {
    const { tree, there, row } = await openRegionTree({ onward: true })
    // Holds the cities of 河北省 back until those of 云南省 are shown. Neither the chosen names nor the
    // rows may change when they arrive at last.
    const cities = holdReply('cart/getAreaDatas')
    row('河北省')
    tree.open(0)
    row('云南省')
    await there('云南省', '昆明市', '选择区域')
    await cities.deliver()
    await there('云南省', '昆明市', '选择区域')
    expect(tree.rows).toContainEqual(expect.objectContaining(dali))
  })
})

test('a range of days needs a start and an end, in order', async () => {
  // Months count from 0, so this is 10 March. Only `Date` is faked; the timers that `waitFor` and
  // the app need keep running.
  vi.useFakeTimers({ now: new Date(2026, 2, 10), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { see, tap, emitted } = await mountComponent('DateFilter', {}, 'sure')
  await tap('按日选择')
  await tap('确定')
  await see('请选择开始时间')
  await tap('开始时间')
  // Confirms the day offered at first, today the 10th. The 09th is therefore too early as an end,
  // and the 12th is accepted.
  await tap('确定')
  await see('请选择结束时间')
  await tap('结束时间')
  await tap('09日')
  await tap('确定')
  await see('开始时间不得大于结束时间')
  await tap('12日')
  await tap('确定')
  await vi.waitFor(() => expect(emitted).toHaveLength(1))
  expect(emitted).toEqual([
    { sure: { datePopType: 'day', year: 2026, month: 3, start: '2026-03-10', end: '2026-03-12' } },
  ])
})

// Kind 1 is a discount in tenths of the price, so 85 reads 8.5折. Kind 2 ignores its value, and an
// unknown kind gives an empty text.
test.each([
  [0, 30, '￥30'],
  [1, 80, '8折'],
  [1, 85, '8.5折'],
  [2, 0, '全额'],
  [3, 5, ''],
])('a coupon of kind %d and value %d is worth "%s"', async (type, type_value, worth) => {
  const { couponWorth } = await import('@/common/money/coupons')
  expect(couponWorth({ type, type_value })).toBe(worth)
})

// The texts are those of the buttons from left to right, and the last column is the payload of
// `rightClick`. Seven digits are typed, so `maxlength` 6 leaves "123456".
test.each([
  [{}, ['取消', '确定'], undefined],
  [{ showLeftBtn: false, rightBtnText: '知道了' }, ['知道了'], undefined],
  [{ btnAlgin: 3 }, [], undefined],
  [{ isShowInput: true, isShowTextarea: true, placeholder: '说明', maxlength: 6 }, ['取消', '确定'], '123456'],
  [{ isShowTextarea: true, placeholder: '说明' }, ['取消', '确定'], '1234567'],
])('a dialog card with %j shows %j and emits %j', async (config, texts, answer) => {
  const { type, tap, piece, emitted } = await mountComponent('ConfigToast', { config }, 'rightClick')
  const card: HTMLElement = piece.$el
  expect([...card.querySelectorAll('button')].map(button => button.textContent.trim())).toEqual(texts)
  // Without buttons there is nothing to tap.
  if (!texts.length) return
  if (answer) await type('说明', '1234567')
  await tap(texts.at(-1)!)
  expect(emitted).toEqual([{ rightClick: answer }])
  // The fields must be empty again after the tap, or the next dialog would open with the old text.
  expect([...card.querySelectorAll<HTMLInputElement>('input, textarea')].every(({ value }) => !value)).toBe(true)
})

test('stock is deducted for all lines of an order or for none', () => {
  const [honey, shoes] = ['山野土蜂蜜', '跑鞋'].map(word => goods.find(({ title }) => title.includes(word))!.skus[0]!)
  const before = [honey!.stock, shoes!.stock]
  const line = (sku = honey!, count = 1) => ({ sku, count })
  // The first order fails on its second line, after a line that would fit. In the second each line
  // fits alone, but together they want one more than the stock. The third would add to the stock
  // through a negative count.
  for (const lines of [
    [line(), line(shoes, 9999)],
    [line(honey, honey!.stock), line()],
    [line(), line(honey, -5)],
  ]) {
    expect(() => takeStock(lines)).toThrow()
    expect([honey!.stock, shoes!.stock]).toEqual(before)
  }
  takeStock([line(), line(shoes, 2)])
  expect([honey!.stock, shoes!.stock]).toEqual([before[0]! - 1, before[1]! - 2])
})
