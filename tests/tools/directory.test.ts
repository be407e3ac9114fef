/*
 * Drives the merchant directory and its search page through the whole app, and checks both the
 * screen and the requests that reach the sandbox. Most tests start from a directory that has
 * finished loading, so its first request is already on record. Replies that must fail are arranged
 * just before the action that asks for them.
 */
import { expect, test, vi } from 'vitest'
import { landmarks } from '../../sandbox/services/map/places'
import { openApp, settle, shopper } from '../support/app'
import { loseReply, refuseOnce } from '../support/presets'
import { pullDown, rowOf } from '../support/steps'
import { openLocated } from './steps'

/**
 * The semicolon is part of the text: a string has to match an element's whole text, so this finds
 * the first number of a shop that lists two.
 */
const firstOfTwo = '13900010002;'

async function openDirectory() {
  const app = await openLocated('pages/around/station')
  await app.open()
  await app.see(firstOfTwo)
  await app.gone('加载中')
  return app
}

test('a merchant is called at the chosen number, and one without a position offers no map', async () => {
  const { tap, press, askedFor } = await openDirectory()
  await tap(firstOfTwo)
  await press('0872-2670002')
  await vi.waitFor(() => expect(askedFor('call')).toEqual([{ number: '0872-2670002' }]))
  expect((await rowOf(firstOfTwo)).queryByText('到这去')).not.toBeNull()
  expect((await rowOf('13900010004')).queryByText('到这去')).toBeNull()
})

test('a tap on the current category reads its first page again', async () => {
  const { tap, sentTo } = await openDirectory()
  await tap('美食')
  await settle()
  const first = { cate_id: '1', lat: '25.6934', lng: '100.1622', page: '1' }
  // One request comes from the opening, the other from the tap.
  expect(sentTo('base_shop/index')).toEqual([first, first])
})

test.each([
  ['on the first page stays', '茶叶', '4'],
  ['of a later page gives way to the first', '摄影', '1'],
])('after a new place, a category %s', async (_, category, cate_id) => {
  const { tap, see, scrollDown, answers, sentTo } = await openDirectory()
  await scrollDown()
  await tap(category)
  answers.choosePlace = landmarks.chengdu
  await tap('大理古城')
  await see('环球中心')
  // Scrolling and the category tap have sent requests too, so the last one is what counts.
  await vi.waitFor(() =>
    expect(sentTo('base_shop/index').at(-1)).toEqual({ cate_id, lat: '30.576459', lng: '104.06358', page: '1' }),
  )
})

test('a refused pull-down leaves the merchants', async () => {
  const { see, gone } = await openDirectory()
  refuseOnce('base_shop/index', '系统繁忙')
  await pullDown()
  await see('系统繁忙')
  await see(firstOfTwo)
  await gone('加载中')
})

test('without the categories the mask ends, and the retry brings the merchants too', async () => {
  const { open, tap, see, gone } = await openLocated('pages/around/station')
  // The reply has to be lost before the page opens, which is why openDirectory, which waits for
  // the merchants, can't be used here.
  loseReply('base_shop/catelist')
  await open()
  await see('重新加载')
  await gone('加载中')
  await tap('重新加载')
  await see(firstOfTwo)
})

test('the search sends its word without a category, and has a history of its own', async () => {
  const { tap, see, gone, type, sentTo } = await openApp('#/pages/around/stationSearch?lat=25.6934&lng=100.1622', {
    as: shopper,
    stored: { aroundSearchHistory: ['客栈'] },
  })
  await type('搜索店铺', ' 火锅 ')
  // This word is stored under the other search page's key.
  await gone('客栈')
  await tap('搜索')
  await see(firstOfTwo)
  expect(sentTo('base_shop/index')).toEqual([{ keyword: ' 火锅 ', lat: '25.6934', lng: '100.1622', page: '1' }])

  await type('搜索店铺', '没有这家')
  await tap('清空')
  expect(localStorage.getItem('stationSearchHistory')).toBe('[]')
  await tap('搜索')
  await see('暂无数据')
})
