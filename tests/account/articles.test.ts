import { describe, expect, test, vi } from 'vitest'
import { openApp, settle, toasts } from '../support/app'
import { loseReply } from '../support/presets'

const staff = '13800000003'
const guest = '13800000001'

describe('verifying a scanned ticket', () => {
  test.each([
    ['a ticket', 'source=ticket&id=1', staff, '核销成功'],
    ['a training voucher', 'source=three_training&id=salon', staff, '核销成功'],
    ['a used one', 'source=ticket&id=4', staff, '该票券已核销'],
    ['a user without the right', 'source=ticket&id=1', guest, '您没有核销权限'],
  ])('%s', async (_, query, as, answer) => {
    const { see, tap, sent } = await openApp(`#/pages/default-page/blank?${query}`, { as })
    await tap('确定')
    await see(answer)
    expect(sent.filter(({ action }) => /ticket|qrcodeVerify/.test(action)).length).toBe(1)
    await tap('确定')
    await see('商城')
  })

  test('cancelling sends nothing', async () => {
    const { see, tap, sentTo } = await openApp('#/pages/default-page/blank?source=ticket&id=1', { as: staff })
    await tap('取消')
    await see('商城')
    expect(sentTo('ticket/use')).toEqual([])
  })

  test('a lost reply is reported as lost, and "used" at the next try as perhaps the same one', async () => {
    const { see, tap } = await openApp('#/pages/default-page/blank?source=ticket&id=1', { as: staff })
    loseReply('ticket/use')
    await tap('确定')
    await see('没有收到核销结果，请重新扫码确认')
    await tap('确定')
    await see('商城')
    const { openPage } = await import('@/kit/pages')
    await openPage('pages/default-page/blank', { source: 'ticket', id: 1 })
    await see('是否确认核销')
    await tap('确定')
    await see('该票券已核销。可能就是刚才没有收到结果的那次核销')
  })
})

describe('permissions', () => {
  const camera = 'android.permission.CAMERA'

  test('a permanent denial opens the settings, and the state is read again on return', async () => {
    const { see, gone, tap, answers, asked } = await openApp()
    await see('商城')
    answers.permissionState = ({ name }: { name: string }) => (name === camera ? 'denied' : 'authorized')
    answers.permission = 'deniedAlways'
    const { openPage, setPageShown } = await import('@/kit/pages')
    const page = await openPage('pages/private/permission')
    await tap('权限设置')
    await vi.waitFor(() => expect(asked.at(-1)!.kind).toBe('openSettings'))
    expect(asked.filter(({ kind }) => kind === 'permission').map(({ fields }) => fields.name)).toEqual([camera])
    setPageShown(page!, false)
    answers.permissionState = 'authorized'
    setPageShown(page!, true)
    await gone('权限设置')
  })

  const fail = () => Promise.reject(new Error('no such service'))
  test.each([
    ['can’t ask for one', { permission: fail }, 'permission'],
    ['can’t open its settings', { permission: 'deniedAlways', openSettings: fail }, 'openSettings'],
  ])('a phone that %s doesn’t blame the network', async (_, failures, asks) => {
    const { see, tap, answers, asked } = await openApp()
    await see('商城')
    const permissionState = ({ name }: { name: string }) => (name.endsWith('CALL_PHONE') ? 'denied' : 'authorized')
    Object.assign(answers, { permissionState, ...failures })
    const { openPage } = await import('@/kit/pages')
    await openPage('pages/private/permission')
    const { callPhone } = await import('@/common/device/call')
    const { useSubmit } = await import('@/common/data/submit')
    void useSubmit(callPhone).submit('10086')
    if (asks === 'openSettings') await tap('去设置')
    await vi.waitFor(() => expect(asked.filter(({ kind }) => kind === asks)).toHaveLength(1))
    await settle()
    expect(toasts()).toEqual([])
    await tap('权限设置')
    await vi.waitFor(() => expect(asked.filter(({ kind }) => kind === asks)).toHaveLength(2))
    await settle()
    expect(toasts()).toEqual([])
  })

  test.each([
    ['authorized', '查看位置', 'a1b2c3d4'],
    ['denied', '暂无', undefined],
  ])('the list of collected data reflects the location permission: %s', async (state, shown, id) => {
    const { see, answers } = await openApp('', { as: guest })
    await see('商城')
    Object.assign(answers, { permissionState: state, advertisingId: id })
    const { openPage } = await import('@/kit/pages')
    await openPage('pages/private/collectList')
    const place = await see(shown)
    expect(place.tagName).toBe(state === 'authorized' ? 'BUTTON' : 'DD')
    if (id) await see(`${'*'.repeat(20)}c3d4`)
    else expect(document.body.textContent).not.toContain('*****')
  })
})

test('an article that failed to load can be retried', async () => {
  const { see, tap, net } = await openApp('')
  await see('商城')
  net.down = true
  const { openPage } = await import('@/kit/pages')
  await openPage('pages/web/xieyi', { type: 'protocol_2' })
  await see('没有加载出来')
  net.down = false
  await tap('重新加载')
  await see('用户服务协议')
})
