import { within } from '@testing-library/dom'
import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { people } from '../../sandbox'
import { release } from '../../sandbox/areas/account/settings'
import { allOrders } from '../../sandbox/areas/order/orders'
import { isAt } from '../support/address'
import { openApp, pause, settle, shopper, toasts } from '../support/app'
import { holdReply } from '../support/holdReply'
import { nextCall, refuseOnce } from '../support/presets'

const tab = '#/pages/tabBar/user'

let app: Awaited<ReturnType<typeof openApp>>

describe('the "me" tab', () => {
  test.each([
    ['a guest', {}],
    ['a user whose login has expired', { userinfo: { token: 'old', id: 1, nickname: '山有木兮' } }],
  ])('%s logs in and returns to the tab', async (_, stored) => {
    app = await openApp(tab, { stored })
    await app.see('一键注册/登录')
    await app.tap('已阅读并同意')
    await app.tap('微信登录')
    await app.see('山有木兮')
    await app.see('12860.40')
    const unpaid = allOrders(people.get(1)!).filter(({ status }) => status === 0)
    expect((await app.see('待付款')).closest('button')!.textContent).toBe(`${unpaid.length}待付款`)
    await app.tap('待付款')
    await isAt('#/pages/order/order_list?status=1')
  })

  test('shows the cached figures until the host answers', async () => {
    const me = {
      record: { user: { id: 1 }, permission: { disable_rules: ['shop'] }, user_money: { money_balance: '0.00' } },
    }
    const moneyInfo = { balance: '7.00', promotion: '0.00' }
    app = await openApp('#/pages/template/set/font', { as: shopper, stored: { me, moneyInfo } })
    await pause()
    const reply = holdReply('User/index')
    const { switchTab } = await import('@/kit/pages')
    await switchTab('pages/tabBar/user')
    await app.see('个人设置')
    await app.see(/7\.00/)
    await app.gone('我的店铺')
    await reply.deliver()
    await app.see('520.00')
    await app.see('我的店铺')
  })

  test('leaves out entries hidden from the user, without gaps', async () => {
    app = await openApp('#/pages/template/set/font', { as: '13800000003' })
    await app.see('完成')
    people.get(3)!.disabled = ['shop', 'setting', 'contact', 'account_book']
    const { switchTab } = await import('@/kit/pages')
    await switchTab('pages/tabBar/user')
    await app.see('合同')
    const titles = [...document.querySelectorAll('.tile-pages > div')].map(page =>
      [...page.querySelectorAll('button')].map(({ textContent }) => textContent!.trim()),
    )
    expect(titles).toEqual([
      ['澄岫社群', '阅读', '社群活动', '地址管理', '研学中心', '福利券', '联盟商家', '合伙人专区'],
      ['查询工具', '2合同', '意见反馈', '下载APP', '库存管理'],
    ])
    await app.gone('我的账本')
  })

  test('shows the offline state, and recovers when the network is back', async () => {
    app = await openApp(tab, { as: shopper })
    const { phone } = await import('@/kit/native')
    const network = vi.spyOn(phone, 'networkType').mockReturnValue('none')
    await app.tap('刷新')
    await app.see('暂无网络连接，请检查网络')
    expect(app.sentTo('User/index')).toEqual([])
    network.mockReturnValue('wifi')
    await app.tap('刷新')
    await app.see('520.00')
    await app.gone('刷新')
  })

  test('a refused or lost shop request stays on the tab and can be retried', async () => {
    app = await openApp(tab, { as: shopper })
    refuseOnce('shop/home', '店铺已冻结')
    await app.tap('我的店铺')
    await app.see('店铺已冻结')
    await app.gone('加载中')
    await pause()
    nextCall('shop/home', { does: 'http500' })
    await app.tap('我的店铺')
    await app.see('网络异常，请检查网络')
    await app.gone('加载中')
    expect(location.hash).toBe(tab)
    await pause()
    await app.tap('我的店铺')
    await isAt('#/pages/business/shop/index')
  })

  test('the user’s poster is shared to WeChat as a picture', async () => {
    vi.doMock('@/common/share/canvas', () => ({ drawOn: async () => 'blob:poster' }))
    onTestFinished(() => void vi.doUnmock('@/common/share/canvas'))
    app = await openApp(tab, { as: shopper })
    await app.see('520.00')
    document.querySelector<HTMLElement>('[aria-label=分享]')!.click()
    await app.tap('微信好友')
    expect(app.sentTo('share/url')).toEqual([{ source_key: '', source: 'user_home' }])
    await vi.waitFor(() =>
      expect(app.asked.at(-1)).toMatchObject({
        kind: 'wechatShare',
        fields: { kind: 'image', to: 'weixin', image: 'blob:poster' },
      }),
    )
  })
})

describe('settings', () => {
  const open = async () => {
    app = await openApp('#/pages/template/set/set', { as: shopper })
    await app.see('消息推送')
    await vi.waitFor(() => expect(app.sentTo('User/index').length).toBe(1))
    await pause()
  }
  const row = async (title: string) => (await app.see(title)).closest<HTMLElement>('[role=switch]')!
  const isOn = async (title: string) => (await row(title)).getAttribute('aria-checked') === 'true'

  test.each([
    ['the host accepts both', [], true, ['0', '1']],
    ['it refuses the first', ['code'], true, ['0']],
    ['the first answer is lost', ['http500'], true, ['0']],
  ] as const)('two quick taps on a switch, and %s', async (_, failures, end, pushes) => {
    await open()
    for (const does of failures) nextCall('user/settingUpdate', { does })
    const push = await row('消息推送')
    push.click()
    push.click()
    await pause()
    expect(await isOn('消息推送')).toBe(end)
    expect(app.sentTo('user/settingUpdate').map(({ push }) => push)).toEqual(pushes)
  })

  test.each([
    ['as the host agrees', undefined],
    ['even if the host no longer knows the login', 401],
  ])('logging out clears the session, %s', async (_, code) => {
    await open()
    Object.assign(people.get(1)!, { pushId: 'push-1' })
    localStorage.clientid = '"push-1"'
    localStorage.isDebug = '"dev"'
    if (code) nextCall('user/logout', { code })
    await app.tap('退出登录')
    await vi.waitFor(() => expect(app.asked.at(-1)?.kind).toBe('restart'))
    expect({ ...localStorage }).toEqual({})
    expect(people.get(1)!.pushId).toBe(undefined)
    expect(location.hash).toBe('#/pages/template/set/set')
  })

  test('a logout without a reply keeps the session and can be retried', async () => {
    await open()
    nextCall('user/logout', { does: 'http500' })
    await app.tap('退出登录')
    await app.see('网络异常，请检查网络')
    expect(localStorage.userinfo).toBeTruthy()
    await pause()
    await app.tap('退出登录')
    await vi.waitFor(() => expect(app.asked.at(-1)?.kind).toBe('restart'))
  })

  test('a guest gets the device settings, which send nothing to the host', async () => {
    app = await openApp('#/pages/template/set/setUnlogin')
    for (const title of ['收入到账语音提醒', '个性化内容推荐']) {
      await app.tap(title)
      expect(await isOn(title)).toBe(false)
    }
    expect(localStorage).toMatchObject({ isVoice: '"no"', isDiy: '"no"' })
    expect(app.sentTo('User/index')).toEqual([])
    await app.gone('消息推送')
  })
})

describe('the profile', () => {
  const open = async (as = shopper) => {
    app = await openApp('#/pages/template/set/info', { as })
    await app.see('区域')
  }
  const choose = async (gender: string) => {
    await app.tap('性别')
    await vi.waitFor(() => within(document.querySelector<HTMLElement>('.sheet')!).getByText(gender).click())
  }

  test('each field is saved as it is chosen', async () => {
    await open()
    await choose('男')
    await app.see('男')
    await choose('男')
    await app.tap('1992-04-18')
    await app.tap('确认')
    await vi.waitFor(() => expect(app.sentTo('User/profile')).toEqual([{ gender: '1' }, { birthday: '1992-04-18' }]))
    app.answers.choose = [{ path: `${location.origin}/files/pic/owl.png`, name: 'owl.png', size: 1, type: 'image/png' }]
    await app.tap('头像')
    await app.tap('从相册选择')
    await vi.waitFor(() => expect(JSON.parse(localStorage.userinfo).avatar).toMatch(/files\/uploads/))
    expect(people.get(1)!.avatar).toMatch(/^uploads/)
  })

  test('a new nickname stays in its field until the host has accepted it', async () => {
    await open()
    await app.tap('昵称')
    await app.tap('确定')
    await app.see('昵称不能为空')
    await app.type('山有木兮', '木兮')
    nextCall('User/profile', { does: 'http500' })
    await app.tap('确定')
    await app.see('操作失败')
    await app.tap('确定')
    await app.see('个人资料')
    await app.see('木兮')
    expect(people.get(1)!.nickname).toBe('木兮')
  })

  test('the host’s name and picture count, not those of the login', async () => {
    app = await openApp('#/pages/template/set/font', { as: shopper })
    await app.see('完成')
    Object.assign(people.get(1)!, { nickname: '木兮', avatar: 'pic/owl.png' })
    const { openPage } = await import('@/kit/pages')
    await openPage('pages/template/set/info')
    await app.see('木兮')
    const avatar = await vi.waitFor(() => document.querySelector<HTMLImageElement>('.page:not(.under) [alt=头像]')!)
    expect(avatar.src).toMatch(/owl\.png$/)
  })

  test('a region that the host demands first is shown once it is chosen', async () => {
    app = await openApp('#/pages/template/set/font', { as: shopper })
    await app.see('完成')
    nextCall('User/getUserInfo', { code: 10015 })
    const { openPage } = await import('@/kit/pages')
    await openPage('pages/template/set/info')
    await isAt('#/pages/template/set_region/set_region')
    const { publish } = await import('@/kit/events')
    publish('finalAddress', '云南省 - 昆明市 - 五华区')
    app.back()
    await app.see('生日')
  })

  test('a user without a region can choose one, once', async () => {
    await open('13800000006')
    await app.tap('区域')
    await isAt('#/pages/template/set_region/set_region')
    const { publish } = await import('@/kit/events')
    publish('finalAddress', '云南省 - 昆明市 - 五华区')
    app.back()
    await app.see('云南省 - 昆明市 - 五华区')
    await app.tap('区域')
    await pause()
    expect(location.hash).toBe('#/pages/template/set/info')
  })
})

test('a font size applies only after “完成”', async () => {
  app = await openApp('#/pages/template/set/set', { as: shopper, stored: { fontPercent: 110 } })
  const { fontPercent } = await import('@/kit/fontSize')
  const choose = async () => {
    await app.tap('字体大小')
    await app.see('110%')
    const slider = document.querySelector('.van-slider')!
    slider.getBoundingClientRect = () => new DOMRect(0, 0, 100, 4)
    slider.dispatchEvent(new MouseEvent('click', { clientX: 50 }))
    await app.see('115%')
    expect(fontPercent.value).toBe(110)
  }
  await choose()
  app.back()
  await app.see('退出登录')
  await choose()
  await app.tap('完成')
  await app.see('退出登录')
  expect([fontPercent.value, localStorage.fontPercent]).toEqual([115, '115'])
})

test('the agreements that did not load can be asked for again', async () => {
  const prepare = () => nextCall('article/getArticleList', { does: 'http500' })
  app = await openApp('#/pages/template/set/about', { prepare })
  await app.tap('重新加载')
  await app.see(/隐私政策/)
})

test('refused agreements leave the page without them, and without a message', async () => {
  const prepare = () => nextCall('article/getArticleList', { msg: '系统繁忙' })
  app = await openApp('#/pages/template/set/about', { prepare })
  await settle()
  expect(toasts()).toEqual([])
  await app.gone('重新加载')
})

test('an update is offered when there is one, but not in a browser, which could not install it', async () => {
  app = await openApp('#/pages/template/set/about')
  await app.tap('检查更新')
  await app.see('当前版本已是最新版本，无需更新')
  expect(app.sentTo('Version/getVersion')).toEqual([{ version: '2260', app_type: '1', platform: 'android' }])

  const newest = () => (release().newest = '9.9.9')
  app = await openApp('#/pages/template/set/about', { prepare: newest })
  await app.tap('检查更新')
  await app.see('V9.9.9')

  vi.doMock('@/kit/native', async load => ({ ...(await load<object>()), inBrowser: true }))
  onTestFinished(() => void vi.doUnmock('@/kit/native'))
  app = await openApp('#/pages/template/set/about', { prepare: newest })
  await app.tap('检查更新')
  await app.see('当前版本已是最新版本，无需更新')
})
