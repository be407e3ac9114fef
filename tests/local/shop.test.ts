import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { stores } from '../../sandbox/areas/local/stores'
import { follows } from '../../sandbox/areas/mall/shop/follows'
import { shops } from '../../sandbox/areas/mall/shops'
import { shownTexts } from '../mall/storefront'
import { isAt } from '../support/address'
import { openApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall, refuseOnce } from '../support/presets'
import { dali, sentPoint } from './support'

describe('the shop page', () => {
  test('calls, leads to, follows and shares the shop, and opens its bill', async () => {
    const app = await openApp('#/pages/around/index?id=9', { as: shopper, stored: { nearbyAddress: dali } })
    await app.see('营业中')
    await app.see('上门换锁芯 含C级锁芯')
    expect(app.sentTo('nearby/shopDetail')).toEqual([{ ...sentPoint(dali), shop_id: '9' }])
    for (const text of ['电话', '导航', '分享', '收藏']) await app.tap(text)
    await vi.waitFor(() => expect(document.querySelector('[aria-pressed="true"]')).toBeTruthy())
    expect(follows.filter(({ user, shop }) => user === 1 && shop === 9)).toHaveLength(1)
    const { phone, position, address } = stores.get(9)!
    expect(app.askedFor('call')).toEqual([{ number: phone }])
    expect(app.askedFor('showPlace')).toEqual([{ ...position, address, name: '陈掌柜五金修理' }])
    expect(app.askedFor('wechatShare')).toMatchObject([
      {
        kind: 'card',
        title: '陈掌柜五金修理',
        path: '/pagesAround/around/index?id=9',
        image: expect.stringContaining('h_500,w_400,m_fill'),
      },
    ])
    await app.tap('店内买单')
    await isAt('around/check?id=9&name=陈掌柜五金修理')
  })

  test('a tap on the heart before the shop has loaded does not end an existing follow', async () => {
    const app = await openApp('#/pages/around/index?id=7', {
      as: shopper,
      prepare: () => refuseOnce('nearby/shopDetail', '系统繁忙'),
    })
    await app.see('重新加载')
    await app.tap('收藏')
    await vi.waitFor(() => expect(document.querySelector('[aria-pressed="true"]')).toBeTruthy())
    expect(follows.filter(({ user, shop }) => user === 1 && shop === 7)).toHaveLength(1)
  })

  test.each([
    ['nearby/shopDetail', '上门换锁芯 含C级锁芯'],
    ['nearby/shopDetailGoodsList', '营业中'],
  ])('without an answer to %s shows the rest, and loads what is missing', async (action, rest) => {
    const { see, gone, tap, sentTo } = await openApp('#/pages/around/index?id=9', { prepare: () => loseReply(action) })
    await see('重新加载')
    await see(rest)
    await gone('店家正在努力上新中~')
    await tap('重新加载')
    await gone('重新加载')
    await see('营业中')
    await see('上门换锁芯 含C级锁芯')
    expect([...sentTo('nearby/shopDetail'), ...sentTo('nearby/shopDetailGoodsList')]).toHaveLength(3)
  })

  test('keeps what it shows when a later answer lacks it', async () => {
    const { see, back } = await openApp('#/pages/around/index?id=7', { as: shopper })
    const isFollowed = () => !!document.querySelector('[aria-pressed="true"]')
    await see('苍山下午茶双人套餐')
    await vi.waitFor(() => expect(isFollowed()).toBe(true))
    await (await import('@/kit/pages')).openPage('pages/template/contact/contact')
    await see('联系我们')
    nextCall('nearby/shopDetail', { does: 'code', code: 200 })
    refuseOnce('nearby/shopDetailGoodsList', '系统繁忙')
    back()
    await settle()
    await see('阿岚茶室（古城店）')
    await see('苍山下午茶双人套餐')
    expect(isFollowed()).toBe(true)
  })

  test('offers nothing that the shop lacks', async () => {
    const app = await openApp('#/pages/around/index?id=9', {
      prepare() {
        Object.assign(stores.get(9)!, { phone: '', position: undefined, pictures: [] })
        refuseOnce('nearby/shopDetailGoodsList', '系统繁忙')
      },
    })
    await app.see('店家正在努力上新中~')
    await app.tap(stores.get(9)!.address)
    await app.tap('分享')
    await settle()
    expect(shownTexts(/^\s*(电话|导航|系统繁忙)\s*$/)).toEqual([])
    expect(app.askedFor('showPlace')).toEqual([])
    expect(app.askedFor('wechatShare')).toMatchObject([{ image: '/static/log1.png' }])
    expect(app.sentTo('nearby/shopDetail')).toEqual([{ lan: '', lat: '', shop_id: '9' }])
  })
})

describe('the map', () => {
  const pins = () => [...document.querySelectorAll<HTMLElement>('.map-pin')]
  const pinNames = () => pins().map(pin => pin.textContent)
  async function openMap(source: string, prepare?: () => unknown) {
    const app = await openApp(`#/pages/around/mapShop?lat=${dali.lat}&lan=${dali.lan}&source=${source}`, { prepare })
    await vi.waitFor(() => expect(pins()).not.toEqual([]))
    const choose = async (from: string, to: string) => {
      await app.press(from)
      await app.press(to, 'radio')
    }
    return { ...app, choose }
  }

  test('asks for fifty shops of the type, and the last choice wins over a late reply', async () => {
    const { choose, sentTo } = await openMap('offline')
    expect(sentTo('nearby/shopList')).toEqual([{ ...sentPoint(dali), source: '', page_limit: '50' }])
    expect(pins()).toHaveLength(50)
    const late = holdReply('nearby/shopList')
    await choose('全部', '体验中心')
    await late.handled
    await choose('体验中心', '联盟商家')
    await vi.waitFor(() => expect(pinNames()).not.toContain('阿岚茶室（古城店）'))
    await late.deliver()
    await settle()
    expect(pinNames()).toContain('青禾花店')
    // One of the allied merchants has no position.
    expect(pins()).toHaveLength(stores.filter(({ id, kind }) => kind === 'base' && id < 200).length - 1)
  })

  test('shops that the network has lost can be loaded again', async () => {
    const { tap } = await openApp('#/pages/around/mapShop', { prepare: () => loseReply('nearby/shopList') })
    await tap('重新加载店铺')
    await vi.waitFor(() => expect(pins()).not.toEqual([]))
  })

  test("the card keeps its shop through a reload and leads there; a shop's name is never HTML", async () => {
    const name = '<img src=x>茶室'
    const app = await openMap('epc', () => (shops.get(7)!.name = name))
    await user.click(pins().find(pin => pin.textContent === name)!)
    await app.see('前往')
    stores.get(7)!.kind = 'base'
    document.querySelector('.leaflet-container')!.dispatchEvent(new FocusEvent('focus'))
    document.dispatchEvent(Object.assign(new Event('keydown'), { keyCode: 39 })) // the right arrow pans
    await vi.waitFor(() => expect(pinNames()).not.toContain(name))
    expect(Number(app.sentTo('nearby/shopList').at(-1)!.lan)).toBeGreaterThan(dali.lan)
    await app.tap('前往')
    await vi.waitFor(() => expect(app.askedFor('showPlace')).toMatchObject([{ name, ...stores.get(7)!.position }]))
  })
})
