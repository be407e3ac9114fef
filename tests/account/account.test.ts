import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { codes, logIn, people } from '../../sandbox'
import { goods } from '../../sandbox/areas/mall/goods'
import { openApp, pause, settle, shopper, toasts } from '../support/app'
import { holdReply } from '../support/holdReply'
import { loseReply, nextCall } from '../support/presets'

const lastCode = () => codes.all.at(-1)!.code
const pages = async () => (await import('@/kit/pages')).stack.map(({ route }) => route)
const account = 'pages/template/set/Account'

type App = Awaited<ReturnType<typeof openApp>>
let app: App
const fill = async (...rows: [hint: string, text: string][]) => {
  for (const [hint, text] of rows) await app.type(hint, text)
}
const enterCode = async (hint = '请输入验证码') => {
  const before = codes.all.length
  await app.tap('获取验证码')
  await vi.waitFor(() => expect(codes.all.length).toBe(before + 1))
  await app.type(hint, lastCode())
}
const send = () => app.tap('一键注册/登录')

describe('logging in', () => {
  // The page requests data that needs a login, so the login page opens over it for a guest.
  beforeEach(async () => {
    app = await openApp(`#/${account}`)
    await app.see('一键注册/登录')
  })
  const expectBackOnPage = async () => {
    await app.see('账户与安全')
    expect(await pages()).toEqual([account])
  }

  test.each([
    [
      'a code',
      async () => {
        await app.type('请输入手机号/邮箱', '+86 138-0000-0001 ')
        await enterCode()
        await send()
      },
    ],
    [
      'a password',
      async () => {
        await app.tap('密码登录')
        await fill(['请输入手机号/邮箱', shopper], ['请输入6到18位密码', '123456'])
        await send()
      },
    ],
    ['WeChat', () => app.tap('微信登录')],
  ])('with %s, after which the refused request is sent again', async (_, logIn) => {
    await app.tap('已阅读并同意')
    await logIn()
    await expectBackOnPage()
    await app.see('登录成功')
    await app.see('已绑定')
    await vi.waitFor(() => expect(people.get(1)!.pushId).toBe('push-1'))
  })

  test.each([
    ['no account', '', '', '请输入正确的账号'],
    ['half a number', '13800', '1234', '请输入正确的账号'],
    ['no code', shopper, '', '请输入验证码'],
    ['a short code', shopper, '123', '验证码不正确'],
    ['no consent', shopper, '1234', '请先勾选同意隐私政策和服务条款'],
  ])('%s: nothing is sent', async (_, number, code, complaint) => {
    if (number) await app.type('请输入手机号/邮箱', number)
    if (code) await app.type('请输入验证码', code)
    await send()
    await app.see(complaint)
    expect(app.sentTo('User/registerLogin')).toEqual([])
  })

  test('a wrong code, an expired code and a lost reply all keep the form’s input', async () => {
    await app.tap('已阅读并同意')
    await app.type('请输入手机号/邮箱', shopper)
    await enterCode()
    const sent = codes.all.at(-1)!
    sent.code = 'other'
    await send()
    await app.see('验证码不正确')
    Object.assign(sent, { code: app.sentTo('User/registerLogin')[0]!.captcha, until: 0 })
    await pause()
    await send()
    await app.see('验证码已过期')
    sent.until = Infinity
    nextCall('User/registerLogin', { does: 'http500' })
    await pause()
    await send()
    await app.see('网络异常，请检查网络')
    await pause()
    await Promise.all([send(), send()])
    await expectBackOnPage()
    expect(app.sentTo('User/registerLogin').length).toBe(4)
  })

  test('a new user sets a password first, and neither it nor the mobile number appears in a URL', async () => {
    await app.tap('已阅读并同意')
    await app.type('请输入手机号/邮箱', '13911112222')
    await enterCode()
    await send()
    await app.see('确认密码')
    expect(location.hash).toBe('#/pages/login/setPassword')
    await fill(['请输入6到18位密码', 'secret1'], ['请输入确认密码', 'secret2{Enter}'])
    await app.see('两次输入不一致')
    await app.type('请输入确认密码', 'secret1{Enter}')
    await expectBackOnPage()
    expect(people.find(({ mobile }) => mobile === '13911112222')!.password).toBe('secret1')
  })

  test('a WeChat login asks for an account to bind, also after the user cancelled that once', async () => {
    app.answers.wechatLogin = { code: 'somebody new' }
    await app.tap('已阅读并同意')
    await app.tap('微信登录')
    await app.see('绑定账号')
    app.back()
    await pause()
    await app.tap('微信登录')
    await app.see('绑定账号')
    await app.type('手机号/邮箱', '13911112222')
    await enterCode('验证码')
    await app.tap('验证')
    await fill(['请输入6到18位密码', 'secret1'], ['请输入确认密码', 'secret1{Enter}'])
    await expectBackOnPage()
    expect(people.find(({ mobile }) => mobile === '13911112222')!.wechat).toBe('somebody new')
  })

  test('a legacy account binds a mobile number and is then logged in', async () => {
    await app.tap('已阅读并同意')
    await app.tap('密码登录')
    await fill(['请输入手机号/邮箱', 'old@example.com'], ['请输入6到18位密码', '123456{Enter}'])
    await app.see('绑定账号')
    await app.type('手机号/邮箱', '13911112222')
    await enterCode('验证码')
    await app.tap('验证')
    await expectBackOnPage()
    await app.see('13911112222')
  })

  test('a forgotten password can be reset, and the new one logs in', async () => {
    await app.type('请输入手机号/邮箱', 'demo@example.com')
    await app.tap('找回密码')
    await app.see('为了账号安全，请验证')
    await enterCode('验证码')
    await app.tap('验证')
    await fill(['请输入6到18位密码', 'better1'], ['请输入确认密码', 'better1{Enter}'])
    await app.see('重置密码成功')
    expect((await pages()).at(-1)).toBe('pages/login/setPassword')
    await app.tap('已阅读并同意')
    await app.tap('密码登录')
    await app.type('请输入6到18位密码', 'better1{Enter}')
    await expectBackOnPage()
  })

  test('a chat service that refuses the account, however slowly, ends the login', async () => {
    const { TXIM } = await import('@/common/tim')
    const chat = vi.spyOn(TXIM, 'login').mockImplementationOnce(() => {
      vi.useFakeTimers({ toFake: ['setTimeout'] })
      return new Promise((_, refuse) => setTimeout(refuse, 9000, new Error('refused')))
    })
    await app.tap('已阅读并同意')
    void app.tap('微信登录')
    await vi.waitFor(() => expect(chat).toHaveBeenCalled())
    await vi.advanceTimersByTimeAsync(9000)
    vi.useRealTimers()
    await pause()
    expect(await pages()).toEqual([account, 'pages/login/login'])
  })

  test('nobody waits for a chat service that is down', async () => {
    const Socket = WebSocket
    vi.stubGlobal(
      'WebSocket',
      class extends Socket {
        constructor(url: string) {
          super(url)
          if (url.endsWith('/im')) setTimeout(() => this.close())
        }
      },
    )
    await app.tap('已阅读并同意')
    await app.tap('微信登录')
    await expectBackOnPage()
    await app.see('登录成功')
  })

  test('a host that answers without a chat account holds up no login', async () => {
    nextCall('im/home', { code: 200, times: 50 })
    await app.tap('已阅读并同意')
    await app.tap('微信登录')
    await expectBackOnPage()
    await app.see('登录成功')
  })

  test('why the host gives no chat account is told at each login, which goes on', async () => {
    const { session } = await import('@/config/session')
    const { openPage } = await import('@/kit/pages')
    nextCall('im/home', { msg: '聊天账号已停用', times: 50 })
    for (const _ of ['first login', 'second login']) {
      await app.tap('已阅读并同意')
      await app.tap('微信登录')
      await expectBackOnPage()
      expect(toasts().at(-1)).toBe('聊天账号已停用')
      await app.gone('聊天账号已停用')
      void session.end()
      await openPage('pages/login/login')
    }
  })

  test('the checks keep their order after the mode is switched', async () => {
    await app.type('请输入手机号/邮箱', shopper)
    await app.tap('密码登录')
    await send()
    await app.see('请输入密码')
  })

  test('a login that was left has no effect', async () => {
    const { session } = await import('@/config/session')
    await app.tap('已阅读并同意')
    await app.tap('密码登录')
    const late = holdReply('User/login')
    await fill(['请输入手机号/邮箱', shopper], ['请输入6到18位密码', '123456{Enter}'])
    await app.see('加载中')
    await (await import('@/kit/pages')).switchTab('pages/tabBar/index')
    await app.gone('加载中')
    await late.deliver()
    expect(session.user).toBe(null)
  })
})

test.each([
  ['pages/tabBar/index', 'pages/tabBar/index'],
  ['pages/tabBar/user', 'pages/tabBar/index'],
  ['pages/order/order_list', 'pages/tabBar/nearby'],
  // The phone may still hold a login that the host has forgotten.
  ['pages/order/order_list', 'pages/tabBar/nearby', shopper],
] as const)('leaving the login page over %s leads to %s', async (below, end, as?: string) => {
  app = await openApp('#/pages/tabBar/nearby', { as })
  const { openPage, stack } = await import('@/kit/pages')
  await app.see('我的')
  await openPage(below)
  if (below !== 'pages/tabBar/user') await openPage('pages/login/login') // that tab opens the login by itself
  await app.see('一键注册/登录')
  app.back()
  await vi.waitFor(() => expect(stack.map(({ route }) => route)).toEqual([end]))
})

test('leaving the login page also closes a page on which a sheet is open', async () => {
  app = await openApp('#/pages/tabBar/nearby')
  const { openPage } = await import('@/kit/pages')
  await app.see('我的')
  await openPage('pages/template/goodsDetails/goodsDetails', {
    id: goods.find(({ title }) => title.includes('青提'))!.id,
  })
  await app.tap('去领劵')
  await user.click((await screen.findAllByRole('button', { name: '领取' }))[0]!)
  await app.see('一键注册/登录')
  app.back()
  await vi.waitFor(async () => expect(await pages()).toEqual(['pages/tabBar/nearby']))
})

test('a form whose answer comes late closes without the page that was opened over it meanwhile', async () => {
  app = await openApp('#/pages/template/set/info', { as: shopper })
  await app.see('昵称')
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/template/set/userName')
  await app.type('请输入昵称', '新名字')
  const late = holdReply('User/profile')
  await app.tap('确定')
  await openPage('pages/template/contact/contact')
  await late.deliver()
  await pause()
  expect((await pages()).at(-1)).toBe('pages/template/contact/contact')
  app.back()
  await vi.waitFor(async () => expect(await pages()).toEqual(['pages/template/set/info']))
})

test('six quick taps switch the environment and clear the storage', async () => {
  app = await openApp('#/pages/login/login', { as: shopper })
  const label = await app.see('其他登录方式')
  for (let i = 0; i < 6; i++) label.click()
  await app.see('当前为正式环境,是否切换到测试环境')
  await app.tap('是')
  await vi.waitFor(() => expect(app.asked.at(-1)!.kind).toBe('restart'))
  expect({ ...localStorage }).toEqual({ isDebug: '"dev"' })
})

describe('account and security', () => {
  const open = async (as = shopper) => {
    app = await openApp(`#/${account}`, { as })
    await app.see('修改手机号')
  }

  test('the mobile number changes after password and code, optionally unbinding WeChat', async () => {
    await open()
    await app.tap('修改手机号')
    await app.type('请输入登录密码进行验证', '123456{Enter}')
    await app.type('请输入手机号码', '13911112222')
    await enterCode()
    await app.tap('是')
    await app.tap('确认修改')
    await app.see('手机号修改成功')
    await app.see('13911112222')
    await app.see('未绑定')
    expect(people.get(1)).toMatchObject({ mobile: '13911112222', wechat: undefined })
  })

  test('a reply that arrives after the user went back opens nothing', async () => {
    await open()
    await app.tap('修改手机号')
    const check = holdReply('user/passwordCheck')
    await app.type('请输入登录密码进行验证', '123456{Enter}')
    app.back()
    await app.see('修改手机号')
    await check.deliver()
    await settle()
    expect(await pages()).toEqual([account])

    const { openPage } = await import('@/kit/pages')
    await openPage('pages/template/set/userName', { name: '山有木兮' })
    const save = holdReply('User/profile')
    await app.type('山有木兮', '小木{Enter}')
    app.back()
    await settle()
    await save.deliver()
    await vi.waitFor(async () => expect((await import('@/config/session')).session.user?.nickname).toBe('小木'))
    await pause()
    expect(await pages()).toEqual([account])
  })

  test('WeChat is unbound after the fourth digit of the code', async () => {
    await open()
    await app.tap(/已绑定/)
    await app.see('请输入138****0001收到的短信验证码')
    await vi.waitFor(() => expect(codes.all.length).toBe(1))
    await user.click(screen.getByLabelText(/^验证码，已输入/))
    await user.keyboard(lastCode())
    await app.tap('确认解绑')
    await app.see('微信解绑成功')
    await app.see('未绑定')
    expect(people.get(1)!.wechat).toBe(undefined)
  })
})

describe('closing an account', () => {
  const open = async (as: string) => {
    app = await openApp('#/pages/template/set/cancel', { as })
    await app.see('*注销规则*')
  }
  const start = async () => user.click((await app.see('*注销规则*')).closest('.scroll')!.querySelector('button.card')!)

  const giveReason = async () => {
    await open('13800000002')
    await app.see(/注销后/)
    await start()
    await enterCode('输入验证码')
    await app.tap('验证')
    await app.type('请填写原因，以方便我们做更好的改进，谢谢！', '不用了')
  }

  test('ends the session and clears the storage', async () => {
    await giveReason()
    app.net.down = true
    await app.tap('确认')
    await app.see('网络异常，请检查网络')
    app.net.down = false
    await pause()
    await app.tap('确认')
    await app.see('注销账号成功')
    await vi.waitFor(async () => expect(await pages()).toEqual(['pages/tabBar/index']))
    expect(localStorage.userinfo).toBe(undefined)
    expect(localStorage.lastUser).toBe(undefined)
    expect(people.get(2)!.mobile).toBe('')
  })

  test('after a lost answer asks for a new login, and keeps the storage: the account may still exist', async () => {
    await giveReason()
    loseReply('user/postRemoveUser')
    await app.tap('确认')
    await app.see('没有收到注销结果，重新登录后即可确认')
    await app.see('一键注册/登录')
    expect(localStorage.lastUser).toBe('"2"')
  })

  test('a late reply leaves the next user logged in', async () => {
    await giveReason()
    const late = holdReply('user/postRemoveUser')
    await app.tap('确认')
    await late.handled
    const { session } = await import('@/config/session')
    session.start(logIn(people.get(1)!))
    await late.deliver()
    expect(session.user?.id).toBe(1)
  })

  test('a wrong code stops the countdown, so that a new one can be asked for', async () => {
    await open('13800000002')
    await app.see(/注销后/)
    await start()
    await enterCode('输入验证码')
    await app.gone('获取验证码')
    codes.all.at(-1)!.code = 'other'
    await app.tap('验证')
    await app.see('获取验证码')
  })

  test('is blocked while a rule is unmet or the rules haven’t loaded', async () => {
    await open('13800000004')
    await app.see(/子账号「/)
    await start()
    await app.see(/请仔细阅读注销规则/)
    await app.tap('确定')
    app.net.down = true
    const { openPage, goBack } = await import('@/kit/pages')
    await goBack()
    await openPage('pages/template/set/cancel')
    await app.see('加载失败，点击重试')
    await start()
    expect(document.querySelector('.van-popup')).toBe(null)
    app.net.down = false
    await pause()
    await start()
    await app.see(/子账号「/)
  })
})
