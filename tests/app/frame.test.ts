import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { h } from 'vue'
import { logIn, people } from '../../sandbox'
import { isAt } from '../support/address'
import { openApp, pause, restartApp, shopper } from '../support/app'
import { nextCall } from '../support/presets'

/** The module instances that the opened app uses. */
const appModules = async () => ({
  ...(await import('@/kit/pages')),
  ...(await import('@/config/request')),
  ...(await import('@/config/session')),
})

describe('pages', () => {
  test('going back returns to the same page instance', async () => {
    const { see, back, gone } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openPage, stack } = await appModules()
    await see('商城')
    const first = stack[0]
    await openPage('pages/order/order_list', { status: 'a&b=c#d%20?/é', ...({ code: null } as object) })
    await see('我的订单')
    expect(stack.at(-1)!.query).toEqual({ status: 'a&b=c#d%20?/é' })
    back()
    await gone('我的订单')
    expect(stack).toEqual([first])
  })

  test('a page that closes while it is being scrolled raises no error', async () => {
    const { see, back, gone } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openPage } = await appModules()
    await see('商城')
    await openPage('pages/order/order_list')
    await see('我的订单')
    const scroller = document.querySelector('.page:last-of-type main')!
    back()
    await gone('我的订单')
    expect(scroller.isConnected).toBe(false)
    scroller.dispatchEvent(new Event('scroll'))
  })

  test('tabs stay mounted, and switching tabs closes the pages above them', async () => {
    const { see, tap } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openPage, switchTab, stack } = await appModules()
    await see('商城')
    const home = stack[0]
    await tap('我的')
    await isAt('tabBar/user')
    await openPage('pages/order/order_list')
    await switchTab('pages/tabBar/index')
    expect(stack).toEqual([home])
    expect(history.state.at).toBe(1)
  })

  test.each([
    ['a waiting page gets the result', 'paid'],
    ['a page closed without a result gives undefined', undefined],
  ])('%s, also after the page was replaced', async (_, answer) => {
    const { see, back } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openForResult, replacePage, stack } = await appModules()
    await see('商城')
    const result = openForResult('pages/order/order_list')
    await see('我的订单')
    await replacePage('pages/order/logistics', { id: 1003 })
    await see('查看物流')
    stack.at(-1)!.reply = answer
    back()
    expect(await result).toBe(answer)
  })

  test('rapid navigations end on the right page', async () => {
    const { see } = await openApp('#/pages/order/logistics', { as: shopper })
    const { openPage, openAddress, goBack, stack } = await appModules()
    await see('查看物流')
    const routes = () => stack.map(page => page.route)
    await Promise.all([openPage('pages/order/order_list'), openPage('pages/order/order_list')]) // a double tap
    expect(routes()).toEqual(['pages/order/logistics', 'pages/order/order_list'])
    void openPage('pages/cart/cart')
    void goBack()
    await openPage('pages/template/set/set')
    expect(routes()).toEqual(['pages/order/logistics', 'pages/order/order_list', 'pages/template/set/set'])
    expect(openAddress('/pages/no/such?a=1')).toBe(false)
    await goBack(99)
    expect(routes()).toEqual(['pages/tabBar/index'])
  })

  test('the back key closes a dialog before any page', async () => {
    const { see, back, gone } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openPage, stack } = await appModules()
    const { modal } = await import('@/kit/dialogs')
    await see('商城')
    await openPage('pages/order/order_list')
    const answer = modal('确定删除吗？')
    await see('确定删除吗？')
    back()
    expect(await answer).toBe(false)
    await gone('确定删除吗？')
    expect(stack.length).toBe(2)
  })

  test('what is open over a page is hidden under the next one, takes no back press there, and is back on return', async () => {
    const { see, tap, back, gone } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openPage } = await appModules()
    const { actionSheet, loading } = await import('@/kit/dialogs')
    const { openOverlay } = await import('@/kit/overlay')
    await see('商城')
    await openPage('pages/template/set/set')
    const view = openOverlay({ render: () => h('p', '大图') })
    const choice = actionSheet(['删除'])
    const endLoading = loading('保存中')
    await see('删除')
    await openPage('pages/template/set/about')
    await gone('删除')
    await gone('大图')
    await gone('保存中')
    back()
    await isAt('template/set/set')
    endLoading()
    await tap('删除')
    expect(await choice).toBe(0)
    await see('大图')
    back()
    expect(await view).toBe(undefined)
    await isAt('template/set/set')
  })

  test('a back press closes one popup, and none of the pages below', async () => {
    const goods = (id: number) => `template/goodsDetails/goodsDetails?id=${id}`
    const { see, press, back, gone } = await openApp(`#/pages/${goods(1)}`, { as: shopper })
    const { openPage } = await appModules()
    await press('分享')
    await see('微信好友')
    await openPage('pages/template/goodsDetails/goodsDetails', { id: 2 })
    await gone('微信好友')
    await press('分享')
    await see('微信好友')
    back()
    await gone('微信好友')
    back()
    await isAt(goods(1))
    await see('微信好友')
    back()
    await gone('微信好友')
    await isAt(goods(1))
  })

  test('dialogs and masks go with their page, unanswered; those of the app and of the next page stay', async () => {
    const { see, gone } = await openApp('#/pages/tabBar/index', { as: shopper })
    const { openPage, goBack } = await appModules()
    const { loading, modal } = await import('@/kit/dialogs')
    await see('商城')
    await openPage('pages/template/set/about')
    const answer = modal('要离开吗？')
    void modal({ content: '系统升级中', outlivesPage: true })
    loading('保存中')
    await see('要离开吗？')
    void goBack()
    void modal('已保存')
    await expect(answer).rejects.toMatchObject({ why: 'pageClosed' })
    await gone('要离开吗？')
    await gone('保存中')
    await see('系统升级中')
    await see('已保存')
  })
})

describe('the API client', () => {
  const view = 'user/systemViewUpdate'

  test('a repeat within 300 ms is rejected unless repeats are allowed', async () => {
    const { see } = await openApp()
    const { request, Unanswered } = await appModules()
    await see('商城')
    await pause()
    const twice = await Promise.allSettled([request(view), request(view), request(view, {}, { isReturn: 1 })])
    expect(twice.map(({ status }) => status)).toEqual(['fulfilled', 'rejected', 'fulfilled'])
    expect((twice[1] as PromiseRejectedResult).reason).toBeInstanceOf(Unanswered)
  })

  test('without a network nothing is sent, and the user is told', async () => {
    const { see, sentTo } = await openApp()
    const { request } = await appModules()
    await see('商城')
    const before = sentTo(view).length
    const online = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
    await expect(request(view, {}, { isReturn: 1 })).rejects.toMatchObject({ why: 'offline', unsent: true })
    online.mockRestore()
    await see('网络异常，请检查网络')
    expect(sentTo(view).length).toBe(before)
  })

  test.each([
    ['the sender logs in again', shopper, true],
    ['another logs in', '13800000002', false],
    ['nobody logs in', undefined, false],
  ])('a call that needs a login waits for it: %s', async (_, account, resent) => {
    const { see, back, sentTo } = await openApp('', { as: shopper })
    const { request, session, stack } = await appModules()
    await see('商城')
    const before = sentTo(view).length
    nextCall('user/systemViewUpdate', { code: 401 })
    const call = request(view, {}, { isReturn: 1 })
    await vi.waitFor(() => expect(stack.at(-1)!.route).toBe('pages/login/login'))
    expect(session.user).toBe(null)
    expect(localStorage.userinfo).toBe(undefined)
    if (account) session.start(logIn(people.find(({ mobile }) => mobile === account)!))
    back()
    if (resent) expect((await call).code).toBe(200)
    else await expect(call).rejects.toMatchObject({ why: 'login' })
    expect(sentTo(view).length).toBe(before + (resent ? 2 : 1))
  })

  test('a late 401 for an old token doesn’t end the current login', async () => {
    const { see } = await openApp('', { as: shopper })
    const { request, session, stack } = await appModules()
    await see('商城')
    nextCall('user/systemViewUpdate', { code: 401, ms: 50 })
    const call = request(view, {}, { isReturn: 1 })
    const renewed = logIn(people.get(1)!)
    session.start(renewed)
    expect((await call).code).toBe(200)
    expect(session.token).toBe(renewed.token)
    expect(stack.length).toBe(1)
  })

  test('a token that another browser tab has renewed is taken up', async () => {
    const { see } = await openApp('', { as: shopper })
    const { request, session, stack } = await appModules()
    await see('商城')
    const renewed = logIn(people.get(1)!)
    localStorage.userinfo = JSON.stringify(renewed)
    nextCall('user/systemViewUpdate', { code: 401 })
    expect((await request(view, {}, { isReturn: 1 })).code).toBe(200)
    expect(session.token).toBe(renewed.token)
    expect(stack.length).toBe(1)
  })

  test('a renewed token is stored and the request is resent once', async () => {
    const { see, sentTo } = await openApp('', { as: shopper })
    const { request, session } = await appModules()
    await see('商城')
    const before = sentTo(view).length
    nextCall('user/systemViewUpdate', { code: 10014, times: 2 })
    await expect(request(view, {}, { isReturn: 1 })).rejects.toMatchObject({ why: 'failed' })
    expect(sentTo(view).length).toBe(before + 2)
    expect(session.user).toMatchObject({ id: 1, nickname: '山有木兮' })
  })

  test('the host’s notices are shown one at a time', async () => {
    const { see, tap, gone } = await openApp()
    const { request } = await appModules()
    await see('商城')
    nextCall('user/systemViewUpdate', { code: 1111, msg: '系统升级中', times: 2 })
    const calls = await Promise.allSettled([1, 2].map(() => request(view, {}, { isReturn: 1 })))
    expect(calls.every(({ status }) => status === 'rejected')).toBe(true)
    await see('系统升级中')
    await tap('确定')
    await gone('系统升级中')
  })

  test('an upload hands such a notice to its page', async () => {
    const { see } = await openApp('', { as: shopper })
    await see('商城')
    const { upload } = await import('@/config/request')
    nextCall('ali_yun_img_upload/upload', { code: 1111, msg: '系统升级中' })
    const reply = await upload('ali_yun_img_upload/upload', new File(['a'], 'a.png'))
    expect(reply).toMatchObject({ code: 1111, msg: '系统升级中' })
    expect(document.body.textContent).not.toContain('系统升级中')
  })

  test.each(['text', 'http500'] as const)('a reply that isn’t JSON (%s) counts as no reply', async does => {
    const { see } = await openApp()
    const { request } = await appModules()
    await see('商城')
    nextCall('user/systemViewUpdate', { does })
    await expect(request(view, {}, { isReturn: 1 })).rejects.toMatchObject({ why: 'failed' })
  })
})

test('a back press before the first page has loaded does no harm', async () => {
  const { back } = await openApp('#/pages/template/set/font')
  back()
  await isAt('template/set/font')
})

describe('the installed app', () => {
  let isInstalled = false
  beforeEach(() => {
    isInstalled = false
    vi.doMock('@/kit/native', async original =>
      Object.defineProperty({ ...(await original<object>()) }, 'installed', { get: () => isInstalled }),
    )
  })
  afterEach(() => {
    isInstalled = false
    vi.doUnmock('@/kit/native')
  })

  test('its back key leaves it from a tab; any other page that is alone leads home', async () => {
    const { see, back, asked } = await openApp('#/pages/template/set/font')
    await see('字体大小')
    const quits = () => asked.filter(({ kind }) => kind === 'quit').length
    isInstalled = true
    back()
    await isAt('tabBar/index')
    await pause()
    expect(quits()).toBe(0)
    back()
    await vi.waitFor(() => expect(quits()).toBe(1))
  })

  test('a page that was open when the phone ended it still leads back to the one below', async () => {
    const { see } = await openApp('#/pages/template/set/Account', { as: shopper })
    await see('账户与安全')
    const { openPage } = await import('@/kit/pages')
    isInstalled = true
    await openPage('pages/template/set/font')
    isInstalled = false
    const restarting = restartApp()
    isInstalled = true
    const { back } = await restarting
    isInstalled = false
    await see('字体大小')
    expect(history.state.at).toBe(2) // jsdom still has the old entries below, which a phone has lost
    back()
    await isAt('template/set/Account')
  })
})
