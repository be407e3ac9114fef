/*
 * Launches the app on its home tab and checks the menu, the cached content, loading failures,
 * notices and the splash picture. `start` adds two readers to the phone that openApp returns: the
 * menu's entries and an exact wait for the address. Host settings, network state and replies are
 * mostly changed right after the launch, before the home's answers are in; `prepare` sets them up
 * ahead of it. Tests about something that must not return wait for a second showing of the home
 * first.
 */
import { describe, expect, test, vi } from 'vitest'
import user from '@testing-library/user-event'
import { people } from '../../sandbox'
import { homeSettings } from '../../sandbox/areas/mall/home'
import { release } from '../../sandbox/areas/account/settings'
import { isAt } from '../support/address'
import { openApp, settle, shopper } from '../support/app'
import { holdReply } from '../support/holdReply'
import { logInAgain } from '../support/logInAgain'
import { nextCall } from '../support/presets'

const [friend, partner, merchant] = ['13800000002', '13800000003', '13800000005']
/**
 * `stored` fills the phone's storage before the launch; without it the app starts with nothing
 * cached.
 */
const start = async (as?: string, stored?: object) => {
  const phone = await openApp('', { as, stored: { ...stored } })
  const menu = () => [...document.querySelectorAll('.home .tile-pages button')].map(entry => entry.textContent)
  return { ...phone, menu, at: (hash: string) => vi.waitFor(() => expect(location.hash).toBe(hash)) }
}

describe('the menu', () => {
  test('leaves out what the user may not use', async () => {
    const { see, menu } = await start(shopper)
    people.get(1)!.disabled = ['book', 'sdxy']
    // `menu` reads the document at once, so the test must first wait for an entry from the reply.
    await see('旅游福利')
    // The two names must be neighbours, so an entry left out leaves no empty tile between them.
    expect(menu().join(' ')).toContain('社群活动 我的社群')
    expect(menu().join(' ')).not.toMatch(/阅读|研学中心/)
  })

  test('reports that WeChat is missing when opening its mini program', async () => {
    const { tap, see, answers } = await start()
    answers.openMiniProgram = () => Promise.reject(new Error('no WeChat'))
    await tap('福利专区')
    await see('未安装微信，打开小程序失败!')
  })
})

test('cached content is shown until the host’s reply replaces it', async () => {
  // An entry under a name that the host does not send, so old and new content can be told apart.
  const centermun = [{ path: '/pages/book/index', image: '', name: '昨天的阅读' }]
  const { see, gone } = await start(undefined, { home: { ad: [], centermun, headlines: [] } })
  await see('昨天的阅读')
  await gone('昨天的阅读')
  await see('阅读')
})

test('whoever logs in while the home still loads isn’t asked to log in again', async () => {
  // The home's request leaves for a guest and is answered only after the login below. That late
  // answer must not undo the login, or the tap on the menu would lead back to the login page.
  const app = await openApp('', { prepare: () => nextCall('Index/index', { does: 'delay', ms: 1500 }) })
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/login/login')
  await logInAgain(1)
  await app.tap('阅读')
  await isAt('book/index')
})

describe('when loading fails', () => {
  test('the page shows the offline state and loads on retry', async () => {
    const { see, gone, tap, net } = await start()
    net.down = true
    await see('网络出问题了，快去检查一下吧~')
    await tap('刷新')
    // The failed retry gives a brief message of its own and then returns to the offline state.
    await see('暂无网络连接，请检查网络')
    await see('网络出问题了，快去检查一下吧~')
    net.down = false
    await tap('刷新')
    await see('阅读')
    await see('云朵抱枕小熊 40cm')
    await gone('刷新')
  })

  test('a refusal also ends the loading state', async () => {
    const { see } = await start()
    // The goods still arrive although this request is refused, so the skeleton must go as well.
    nextCall('Index/index', { msg: '维护中', times: 0 })
    await see('云朵抱枕小熊 40cm')
    await vi.waitFor(() => expect(document.querySelector('.home .skeleton')).toBeNull())
  })
})

describe('notices', () => {
  // The click throws while the element is missing, which makes waitFor try again; it ends with the
  // first click that succeeds.
  const label = (name: string) =>
    vi.waitFor(() => document.querySelector<HTMLElement>(`[aria-label="${name}"]`)!.click())
  const overPage = () => document.querySelectorAll('.van-popup').length
  /** Waits until the home tab has been shown this often and its notices have had time to appear. */
  const shown = async (times: number, sentTo: (action: string) => unknown[]) => {
    // One such request is expected per showing, which makes their number a count of showings.
    await vi.waitFor(() => expect(sentTo('activity/signinBtn')).toHaveLength(times))
    await settle()
  }

  test('appear one at a time, and once per launch', async () => {
    const { see, gone, sentTo } = await start(partner)
    // Holding the bills back lets another notice open first. Once delivered they have to queue
    // behind it, so the count of popups stays at one.
    const bills = holdReply('goods_shengou/shengouPopupIndex')
    await vi.waitFor(() => expect(document.querySelector('[aria-label="去签署"]')).toBeTruthy())
    await bills.deliver()
    expect(overPage()).toBe(1)
    await label('关闭')
    await see('消息通知')
    expect(overPage()).toBe(1)
    await label('关闭')
    await gone('消息通知')
    const { relaunch } = await import('@/kit/pages')
    // Rebuilds the home inside the running app, which does not count as a new launch for the
    // notices.
    await relaunch('pages/tabBar/index')
    await shown(2, sentTo)
    expect(overPage()).toBe(0)
  })

  test('the bills are asked for also when the other notices go unanswered', async () => {
    const { see } = await openApp('', {
      as: partner,
      // Set up before the launch so that the first notify/home request already fails.
      prepare: () => nextCall('notify/home', { does: 'http500', times: 0 }),
    })
    await see('消息通知')
  })

  test('a won ticket is marked as read once it is opened', async () => {
    const { see, tap, at, back, sentTo } = await start(friend)
    await see('恭喜林间小鹿')
    await tap('立即查看')
    // The address is compared whole, including the empty id; the notice's own id goes to
    // notify/detail instead.
    await at('#/pages/report/ticket?id=&type=activity')
    await vi.waitFor(() => expect(sentTo('notify/detail')).toEqual([{ id: '9001' }]))
    back()
    await shown(2, sentTo)
    expect(overPage()).toBe(0)
  })

  test('a survey opens by itself, once', async () => {
    const { at, back, sentTo } = await start(merchant)
    await at('#/pages/form/form?id=12')
    back()
    await shown(2, sentTo)
    // `shown` has already let things settle, so a survey opening a second time would have changed
    // the address by now.
    await at('#/')
  })

  test('a newer version is offered without the tab bar', async () => {
    const { see, tap, gone } = await start()
    // Raised after the launch but before the app has compared versions.
    release().newest = '2.3.0'
    await see('V2.3.0')
    await gone('本地')
    await tap('稍后更新')
    await see('本地')
  })
})

describe('the splash picture', () => {
  const stored = { homeLook: { theme: '', picture: '/files/second/greeting.png' } }

  test('covers the home tab until the user skips it', async () => {
    const { tap, see, gone } = await start(undefined, stored)
    // The host must still confirm the stored picture; without this line it counts as withdrawn, as
    // in the last test.
    homeSettings().hasStartPicture = true
    await see('跳过')
    await gone('本地')
    await tap('跳过')
    await see('本地')
    await gone('跳过')
  })

  test.each([
    ['shows at the first launch too', false],
    ['never covers a page that the user has touched', true],
  ])('%s', async (_, touches) => {
    // Starting on another page means the home is first shown by the switch below, with no picture
    // stored yet.
    const { see } = await openApp('#/pages/template/set/about')
    await see(/版权所有/)
    homeSettings().hasStartPicture = true
    const config = holdReply('index/config')
    await (await import('@/kit/pages')).switchTab('pages/tabBar/index')
    await config.handled
    // The touch falls while the configuration is still on its way, so the picture that comes with
    // it is too late.
    if (touches) await user.click(document.querySelector('.home')!)
    await config.deliver()
    expect(document.body.textContent.includes('跳过')).toBe(!touches)
  })

  test('is gone as soon as the host has withdrawn it', async () => {
    const { see, gone } = await start(undefined, stored)
    await see('跳过')
    await gone('跳过')
  })
})
