import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { logIn, people } from '../../sandbox'
import { addresses } from '../../sandbox/areas/order/addresses'
import { logOut } from '../../sandbox/core/people'
import { openApp, pause, restartApp, settle, shopper } from '../support/app'
import { logInAgain } from '../support/logInAgain'
import { nextCall } from '../support/presets'

type App = Awaited<ReturnType<typeof openApp>>
const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')
const routes = async () => (await import('@/kit/pages')).stack.map(({ route }) => route)

/** The host forgets the login. A page that is open to guests learns only that nobody is logged in. */
const expire = () => logOut(stored('userinfo').token)

async function typeLogin({ tap, type }: App, account: string) {
  await tap('已阅读并同意')
  await tap('密码登录')
  await type('请输入手机号/邮箱', account)
  await type('请输入6到18位密码', '123456{Enter}')
}

describe('another user who logs in', () => {
  test('goes on at a page that is open to everybody, and finds nothing of the last one', async () => {
    const app = await openApp('#/pages/tabBar/user', { as: shopper })
    await app.see('12860.40')
    const { openAddress } = await import('@/kit/pages')
    openAddress('#/pages/template/set/info')
    await app.see('1992-04-18')
    expire()
    openAddress('#/pages/template/goodsDetails/goodsDetails?id=1')
    await app.tap('收藏')
    nextCall('User/index', { times: 0 })
    nextCall('user_money/home', { times: 0 })
    await typeLogin(app, '13800000002')
    await app.see('登录成功')
    await app.see('立即购买')
    expect(await routes()).toEqual(['pages/tabBar/user', 'pages/template/goodsDetails/goodsDetails'])
    app.back()
    await app.see('林间小鹿')
    await settle()
    await app.gone('12860.40')
  })

  test('does not get an order that the last one was submitting', async () => {
    const purchase = { source: 'mall', buy_type: 'now', goods_arr: [{ goods_id: 1, sku_id: 0, count: 2 }] }
    const app = await openApp('#/pages/order/confirmation_of_order', {
      as: shopper,
      stored: { orderGoodsArr: purchase },
    })
    await app.see(/^合计：/)
    expire()
    await app.tap('提交订单')
    await typeLogin(app, '13800000002')
    await app.see('登录成功')
    await pause()
    expect(await routes()).toEqual(['pages/tabBar/index'])
    expect(stored('orderGoodsArr')).toBeNull()
    expect(app.sentTo('order/confirmSubmit')).toHaveLength(1)
  })

  test('does not send what the last one had typed before his login ran out', async () => {
    const app = await openApp('#/pages/template/address/add_address', { as: shopper })
    await app.tap('地址粘贴板')
    await user.paste('小白 13800000006 云南省大理州 苍山路88号')
    await app.tap('提交')
    await app.see('识别成功')
    expire()
    await app.tap('保存')
    await app.see('一键注册/登录')
    app.back()
    await app.tap('继续填写')
    await vi.waitFor(async () => {
      await app.tap('保存') // just after it was left, the login page doesn't open again
      await app.see('一键注册/登录')
    })
    await typeLogin(app, '13800000002')
    await app.see('登录成功')
    await pause()
    expect(addresses.filter(({ name }) => name === '小白')).toEqual([])
  })

  test('does not follow the shop that was tapped after the last login had run out', async () => {
    const app = await openApp('#/pages/template/shop/shop?id=1', { stored: { lastUser: '1' } })
    await app.tap('关注')
    await typeLogin(app, '13800000002')
    await app.see('登录成功')
    await pause()
    await app.see('关注')
    expect(app.sentTo('shop/followShops')).toEqual([])
  })

  test('finds no page of the last one, whose login the chat service has ended', async () => {
    const { see } = await openApp('#/pages/template/set/info', { as: shopper })
    await see('1992-04-18')
    const { session } = await import('@/config/session')
    await session.end({ clearStorage: true })
    await logInAgain(2)
    expect(await routes()).not.toContain('pages/template/set/info')
  })

  test('gets no pushes of the last one, who never logged out', async () => {
    await openApp('#/pages/template/set/font')
    await logInAgain(1)
    await vi.waitFor(() => expect(people.get(1)!.pushId).toBeTruthy())
    expire()
    await logInAgain(2)
    await vi.waitFor(() => expect(people.get(2)!.pushId).toBeTruthy())
    expect(people.get(1)!.pushId).toBeUndefined()
  })

  test.each([
    ['over a login that the host has forgotten', { userinfo: logIn(people.get(1)!) }],
    ['after a restart, when that login had run out', { lastUser: '1' }],
  ])('finds only the phone’s own settings, %s', async (_, login) => {
    const ofUser = { history: ['高血压药'], shareCodeNew: { code: 'X' }, collegeToken: 'ics-1' }
    const ofPhone = { fontPercent: 115, isVoice: 'no', unsent: [], noDisturb: ['1 users_2'] }
    const app = await openApp('#/pages/template/set/font', { stored: { ...ofUser, ...ofPhone, ...login } })
    await logInAgain(2)
    const left = (keys: object) => Object.fromEntries(Object.keys(keys).map(key => [key, stored(key)]))
    expect(Object.values(left(ofUser)).filter(Boolean)).toEqual([])
    expect(left(ofPhone)).toEqual(ofPhone)
    expect(app.askedFor('removeFiles')).toHaveLength(1)
    expect(app.askedFor('removeNotices')).toHaveLength(1)
  })
})

test('of two browser tabs with two users, neither touches the other’s login or sees his record, drafts and unsent texts', async () => {
  const { see } = await openApp('#/pages/tabBar/user', { as: '13800000002' })
  await see('林间小鹿')
  const loginInOtherTab = logIn(people.get(1)!)
  localStorage.clear()
  localStorage.setItem('userinfo', JSON.stringify(loginInOtherTab))
  const { session } = await import('@/config/session')
  const { keptText } = await import('@/common/data/keptText')
  keptText('story 1').value = '只有我能看'
  ;(await import('@/areas/chat/composer/draft')).useDraft('C2Cusers_3').replace('只有我能看')
  await (await import('@/areas/account/me/me')).refreshMe({ money: true })
  expect([stored('me'), stored('disableRules'), stored('moneyInfo')]).toEqual([null, null, null])
  session.patch({ nickname: '林间小鹿' })
  expect(stored('userinfo')).toEqual(loginInOtherTab)

  const other = await restartApp()
  await other.see('12860.40')
  expect((await import('@/common/data/keptText')).keptText('story 1').value).toBe('')
  expect((await import('@/areas/chat/composer/draft')).useDraft('C2Cusers_3').textMsg).toBe('')
  localStorage.setItem('userinfo', JSON.stringify(logIn(people.get(2)!)))
  await (await import('@/config/session')).session.end({ clearStorage: true })
  expect(stored('userinfo')).toMatchObject({ id: 2 })
})

test('what a guest has typed is still there once he has logged in', async () => {
  await openApp()
  const { session } = await import('@/config/session')
  const { keptText } = await import('@/common/data/keptText')
  const text = keptText('story 1')
  text.value = '写得真好'
  session.start(logIn(people.get(1)!))
  expect(text.value).toBe('写得真好')
  text.value = ''
  expect(stored('keptTexts')).toEqual({})
})
