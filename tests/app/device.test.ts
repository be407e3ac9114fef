import { describe, expect, test, vi } from 'vitest'
import { app as server, resetState, logIn, people, presets } from '../../sandbox'
import { masked } from '../../sandbox/core/log'
import { openBill, whenPaid } from '../../sandbox/core/money'
import { expectLog, openApp } from '../support/app'
import { owned } from '../support/balances'

const contacts = 'android.permission.READ_CONTACTS'
const reason = '需要授权澄岫视界通讯录权限，以正常从通讯录添加收货人信息、通讯录导入手机号。'

describe('permissions', () => {
  async function ask(answers: Record<string, unknown>) {
    const phone = await openApp()
    await phone.see('商城')
    Object.assign(phone.answers, { permissionState: 'undetermined', ...answers })
    const { requestPermissions } = await import('@/common/device/permissions')
    return { ...phone, result: requestPermissions(contacts) }
  }
  const fail = () => Promise.reject(new Error('no such service'))

  test.each([
    ['it was granted before', { permissionState: 'authorized' }, undefined, 'granted'],
    ['the user grants it', { permission: 'granted' }, undefined, 'granted'],
    ['the user denies it once', { permission: 'denied' }, undefined, 'denied'],
    [
      'the user denies it permanently and declines the settings',
      { permission: 'deniedAlways' },
      '暂不',
      'deniedCancel',
    ],
    ['the user denied it permanently and opens the settings', { permission: 'deniedAlways' }, '去设置', 'setting'],
    ['no settings can be opened', { permission: 'deniedAlways', openSettings: fail }, '去设置', 'deniedCancel'],
  ])('%s', async (_, answers, button, expected) => {
    const { see, tap, asked, result } = await ask(answers)
    if (button) {
      await see(reason)
      await tap(button)
    }
    expect(await result).toBe(expected)
    expect(asked.some(({ kind }) => kind === 'permission')).toBe(expected !== 'granted' || 'permission' in answers)
    expect(asked.some(({ kind }) => kind === 'openSettings')).toBe(button === '去设置')
  })

  test.each([
    ['the user answers', (settle: (answer: unknown) => void) => settle('denied')],
    ['the phone fails', (settle: (answer: unknown) => void) => settle(fail())],
  ])('the explanation banner stays until %s', async (_, end) => {
    let settle: (answer: unknown) => void
    const { see, gone, result } = await ask({ permission: () => new Promise(done => (settle = done)) })
    const ended = result.catch(error => error.message)
    await see('通讯录权限说明')
    await see(reason)
    end(settle!)
    expect(await ended).toMatch(/^(denied|fail)$/)
    await gone('通讯录权限说明')
  })

  test('no banner appears when the phone answers at once', async () => {
    const { result } = await ask({ permission: 'denied' })
    await result
    await new Promise(done => setTimeout(done, 250))
    expect(document.body.textContent).not.toContain('通讯录权限说明')
  })
})

describe('the sandbox’s simulated phone', () => {
  const post = async (path: string, body: object) =>
    (await server.request(`/sandbox/phone/${path}`, { method: 'POST', body: JSON.stringify(body) })).json()
  const ask = (kind: string, fields: object, phone = '1') => post('ask', { phone, kind, fields })

  test('a permission is asked for once, on each phone', async () => {
    resetState()
    const { card } = await ask('permission', { name: contacts })
    expect(await post('answer', { id: card.id, label: 'Allow' })).toEqual({ answer: 'granted' })
    expect(await ask('permissionState', { name: contacts })).toEqual({ answer: 'authorized' })
    expect(await ask('permissionState', { name: contacts }, '2')).toEqual({ answer: 'undetermined' })
  })

  test.each([
    ['Paid', { answer: 'paid' }, true],
    ['Paid, but the app hears nothing', { does: 'silence' }, true],
    ['Cancelled', { answer: 'cancelled' }, false],
  ])('the payment window: %s', async (label, reply, arrives) => {
    resetState()
    whenPaid.test = vi.fn()
    const order = openBill(people.get(1)!, 5990, 'test', 7)
    const { card } = await ask('pay', { provider: 'wxpay', order })
    expect(card.title).toBe('Payment window: ¥59.90')
    expect(await post('answer', { id: card.id, label })).toEqual(reply)
    expect(whenPaid.test).toHaveBeenCalledTimes(arrives ? 1 : 0)
  })
})

describe('the panel', () => {
  const submit = (what: string, fields: Record<string, string>) =>
    server.request(`/sandbox/do/${what}`, { method: 'POST', body: new URLSearchParams(fields) })
  const parts = async () => (await server.request('/sandbox/parts')).json()

  test('a preset answer skips the card', async () => {
    resetState()
    await submit('phone', { id: '1', name: 'answer scan', value: 'This text' })
    await submit('phone', { id: '1', name: 'typed scan', value: 'abc' })
    const body = JSON.stringify({ phone: '1', kind: 'scan', fields: {} })
    const reply = await server.request('/sandbox/phone/ask', { method: 'POST', body })
    expect(await reply.json()).toEqual({ answer: 'abc' })
  })

  test('the new token of a 10014 works, and the old one no longer does', async () => {
    resetState()
    const call = async (token: string) => (await server.request('/api/User/index', { headers: { token } })).json()
    const { token } = logIn(people.get(1)!)
    await submit('preset', { action: 'user/index', outcome: '10014: a new token', times: '1' })
    const { code, data } = await call(token)
    expect(code).toBe(10014)
    expect((await call(data.token)).data.user.id).toBe(1)
    expect((await call(token)).code).toBe(401)
    expect(presets.all).toEqual([])
  })

  test('it credits a balance and shows refusals', async () => {
    resetState()
    const give = (amount: string) =>
      submit('act', { '/': JSON.stringify(['Balances', 1, 'Give']), amount, currency: '能量余额' })
    const before = owned(1, 'balance')
    expect((await give('12.34')).status).toBe(200)
    expect(await (await give('-99999')).text()).toBe('能量余额不足')
    expect(owned(1, 'balance')).toBe(before + 1234)
  })

  test('request content is shown as text, never as HTML', async () => {
    expectLog('no stand-in')
    resetState()
    await server.request('/api/<img src=x>', { method: 'POST', body: new URLSearchParams({ note: '<script>' }) })
    const entry = await (await server.request('/sandbox/log/1')).text()
    expect(entry).toContain('&lt;script&gt;')
    expect(entry + (await parts()).log).not.toMatch(/<(img src=x|script)/)
  })
})

test.each([
  [
    { password: '123456', mobile: '138' },
    { password: '••••', mobile: '138' },
  ],
  [
    { captcha: '1234', pay_password: '111111', empty_pwd: '' },
    { captcha: '••••', pay_password: '••••', empty_pwd: '' },
  ],
  [
    { code: 10014, data: { token: 'a' } },
    { code: 10014, data: { token: '••••' } },
  ],
  [{ data: '{"account":"138","password":123456}' }, { data: '{"account":"138","password":"••••"}' }],
  [{ data: { userSig: 'x', is_set_paypwd: 1 } }, { data: { userSig: '••••', is_set_paypwd: 1 } }],
  [
    { tokens: ['a', 'b'], source_key: '7' },
    { tokens: ['••••', '••••'], source_key: '7' },
  ],
  [{ url: 'https://a/b?token=abc&code=mall-1' }, { url: 'https://a/b?token=••••&code=mall-1' }],
])('secrets are masked in the log: %j', (sent, logged) => {
  expect(masked(sent)).toEqual(logged)
})
