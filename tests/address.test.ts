import user from '@testing-library/user-event'
import { describe, expect, test, vi } from 'vitest'
import { presets, type Preset } from '../sandbox'
import { recognise } from '../sandbox/order/recognise'
import { regionPath } from '../sandbox/regions'
import { openApp, shopper } from './phone'

const newcomer = '13800000006'
const preset = (more: Partial<Preset>) =>
  presets.add({ action: '', does: 'delay', code: 0, msg: '', ms: 0, times: 1, ...more })
const at = (hash: string) => vi.waitFor(() => expect(location.hash).toBe(hash))

describe('the address book', () => {
  /** As a page does that needs an address. */
  async function pick(as: string) {
    const phone = await openApp('', { as })
    await phone.see('商城')
    const { pickAddress } = await import('@/areas/order/address')
    return { ...phone, picked: pickAddress() }
  }

  test('a tap hands an address back, once', async () => {
    const { see, picked } = await pick(shopper)
    await user.dblClick(await see('周爸爸'))
    expect(await picked).toMatchObject({ id: 20, phone: '13900000020', district: 510107 })
    await see('商城')
    await at('#/')
  })

  test.each([
    [shopper, '周爸爸', undefined],
    [newcomer, '您还没有收货地址', { id: '' }],
  ])('%s leaves it without a choice', async (as, text, answer) => {
    const { see, back, picked } = await pick(as)
    await see(text)
    back()
    expect(await picked).toEqual(answer)
  })

  test('holding a row offers to delete it and to make it the default', async () => {
    const { see, gone, tap, sentTo } = await openApp('#/pages/template/address/address', { as: shopper })
    const row = await see('周爸爸')
    await user.click(row)
    await user.pointer({ keys: '[MouseLeft>]', target: row })
    await tap('设为默认')
    await see('修改成功')
    expect(sentTo('user_address/setDefault')).toEqual([{ id: '20' }])
    await gone('设为默认')

    await user.click((await see('外婆')).closest('article')!.querySelector('[aria-label=更多]')!)
    await tap('删除地址')
    await see('删除成功')
    await gone('外婆')
    await at('#/pages/template/address/address')
  })
})
