import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { landmarks } from '../../sandbox/services/map/places'
import { shownTexts } from '../mall/storefront'
import { isAt } from '../support/address'
import { openApp, settle } from '../support/app'
import { refuseOnce } from '../support/presets'
import { chengdu, dali, sentPoint, shownShops } from './support'

const storedPoint = () => JSON.parse(localStorage.getItem('nearbyAddress') ?? 'null')
const rowsAre = (count: number) => vi.waitFor(() => expect(shownShops()).toHaveLength(count))
const firstShopIs = (name: string) => vi.waitFor(() => expect(shownShops()[0]).toBe(name))
const teaHouse = '阿岚茶室（古城店）'

async function openTab(phone: Record<string, unknown> = {}, stored = {}) {
  const app = await openApp('#/pages/tabBar/nearby', { stored })
  Object.assign(app.answers, { position: landmarks.dali }, phone)
  return { ...app, lists: () => app.sentTo('nearby/shopList') }
}
async function openTabInDali() {
  const app = await openTab()
  await app.see('大理古城')
  await firstShopIs(teaHouse)
  return app
}

describe('the tab', () => {
  test('lists the stored point at once and then the located one, each with one request', async () => {
    let locate!: (place: unknown) => void
    const position = () => new Promise(done => (locate = done))
    const { see, lists, sentTo } = await openTab({ position }, { nearbyAddress: { ...chengdu, poiName: '公司' } })
    await see('公司')
    await rowsAre(10)
    locate(landmarks.dali)
    await firstShopIs(teaHouse)
    await see('35m')
    expect(lists()).toEqual([chengdu, dali].map(point => ({ ...sentPoint(point), page: '1', cate_id: '', source: '' })))
    expect(sentTo('nearby/index')).toEqual([chengdu, dali].map(sentPoint))
    expect(storedPoint()).toEqual(dali)
  })

  test('a refused location replaces the stored point by the default one, which has shops', async () => {
    const { see } = await openTab({ permissionState: 'denied', permission: 'denied' }, { nearbyAddress: dali })
    await see('成都市环球中心')
    await see('亲子乐园')
    await rowsAre(10)
    expect(shownShops()).not.toContain(teaHouse)
    expect(storedPoint()).toEqual(chengdu)
  })

  test('a slow position does not undo a point that was picked meanwhile', async () => {
    let locate!: (place: unknown) => void
    const position = () => new Promise(done => (locate = done))
    const { see, tap } = await openTab({ position, choosePlace: landmarks.xizhou })
    await tap('成都市环球中心')
    await see('喜洲古镇')
    locate(landmarks.dali)
    await settle()
    expect(storedPoint().poiName).toBe('喜洲古镇')
  })

  test.each([
    ['运动健身', { cate_id: '6', source: 'sport' }, '运动健身', { cate_id: '6', source: 'sport' }],
    ['鲜花手作', { cate_id: '5', source: 'offline' }, '鲜花手作', { cate_id: '5', source: 'offline' }],
    ['民宿客栈', { cate_id: '7', source: 'hotel' }, '全部分类', { cate_id: '', source: '' }],
  ])('the picker sends %s as %j, and in another town shows %s', async (name, filter, nameAfter, filterAfter) => {
    const { tap, press, answers, lists } = await openTabInDali()
    await tap('全部分类')
    await press(name, 'radio')
    await vi.waitFor(() => expect(lists().at(-1)).toEqual({ ...sentPoint(dali), page: '1', ...filter }))
    answers.choosePlace = landmarks.chengdu
    await tap('大理古城')
    await vi.waitFor(() => expect(lists().at(-1)).toEqual({ ...sentPoint(chengdu), page: '1', ...filterAfter }))
    expect(document.querySelector('[aria-haspopup]')!.textContent.trim()).toBe(nameAfter)
  })

  test.each([
    ['体验中心', 'source=epc&id='],
    ['更多', 'source=&id='],
    ['美食', 'source=offline&id=1'],
  ])('the tile %s opens its list with %s', async (name, query) => {
    const { tap } = await openTabInDali()
    await tap(name)
    await isAt(`around/food?${query}&name=${name}&lat=${dali.lat}&lan=${dali.lan}`)
  })

  test('a page that failed is asked for again, without a message', async () => {
    const { scrollDown, tap, lists } = await openTabInDali()
    refuseOnce('nearby/shopList', '系统繁忙')
    await scrollDown()
    await tap('加载失败，点击重试')
    await rowsAre(20)
    expect(lists().map(({ page }) => page)).toEqual(['1', '1', '2', '2'])
    expect(shownTexts(/系统繁忙|加载中…/)).toEqual([])
  })

  test('without a network it loads nothing until a refresh finds one', async () => {
    const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    onTestFinished(() => online.mockRestore())
    const { see, gone, tap, lists } = await openTab()
    await see('正在获取位置信息')
    await tap('刷新')
    await see('暂无网络连接，请检查网络')
    online.mockReturnValue(true)
    await tap('刷新')
    await firstShopIs(teaHouse)
    await gone('刷新')
    expect(lists()).toHaveLength(1)
  })
})

test('the category list keeps a picked point to itself, and opens the map there', async () => {
  const { tap, type, see, press, answers, sentTo } = await openApp('#/pages/around/food?source=offline&id=1&name=美食')
  answers.choosePlace = landmarks.dali
  await tap('成都市环球中心')
  await see('小满洱海食堂')
  expect(sentTo('nearby/shopList').at(-1)).toMatchObject({ ...sentPoint(dali), cate_id: '1', source: 'offline' })
  expect(storedPoint()).toBeNull()
  await type('请输入商家名', '不存在的店{Enter}')
  await see('暂无数据')
  await press('店铺分布图')
  await isAt(`around/mapShop?lat=${dali.lat}&lan=${dali.lan}&source=offline`)
})

test('the search needs a word, and its next page keeps the word that was searched for', async () => {
  const { press, type, see, tap, scrollDown, sentTo } = await openApp(
    `#/pages/around/shopSearch?lat=${dali.lat}&lan=${dali.lan}`,
  )
  await press('搜索')
  await see('请输入搜索内容')
  await type('请输入商家名', '阿岚{Enter}')
  await see('没有更多了')
  await type('请输入商家名', '火锅')
  await scrollDown()
  await vi.waitFor(() => expect(sentTo('nearby/shopList')).toHaveLength(2))
  const search = { ...sentPoint(dali), cate_id: '', source: '', keyword: '阿岚' }
  expect(sentTo('nearby/shopList')).toEqual(['1', '2'].map(page => ({ ...search, page })))
  await tap(teaHouse)
  await isAt('around/index?id=7')
})

test("the home tab's menu opens the titled list", async () => {
  const { tap, sentTo } = await openApp()
  await tap('体验中心')
  await firstShopIs(teaHouse)
  expect(sentTo('nearby/shopList')).toMatchObject([{ ...sentPoint(dali), source: 'epc' }])
})
