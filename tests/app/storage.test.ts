import { expect, test, vi } from 'vitest'
import { openApp, shopper } from '../support/app'

test.each([
  ['me', { record: {} }, 'user', '山有木兮'],
  ['me', { record: { user: { id: 1 } } }, 'user', '山有木兮'],
  ['disableRules', 7, 'user', '山有木兮'],
  ['home', { ad: [null], centermun: 'none', headlines: 1 }, 'index', '商城'],
  ['unsent', {}, 'index', '商城'],
])('with %s stored as %j the app starts and chat logs in', async (key, value, tab, text) => {
  const { see } = await openApp(`#/pages/tabBar/${tab}`, { as: shopper, stored: { [key]: value } })
  await see(text)
  await vi.waitFor(() => expect(localStorage.imAccount).toBe('"users_1"'), 5000)
})

test.each([
  [1000, 130],
  [0, 100],
  ['large', 100],
  [115, 115],
])('a stored font size of %j gives %i percent', async (stored, percent) => {
  const { see } = await openApp('#/pages/template/set/font', { stored: { fontPercent: stored } })
  await see(`${percent}%`)
})

const storageKinds: [string, () => unknown][] = [
  ['full', () => vi.spyOn(Storage.prototype, 'setItem').mockImplementation(refuse)],
  [
    'blocked',
    () => {
      localStorage.clear()
      vi.spyOn(window, 'localStorage', 'get').mockImplementation(refuse)
    },
  ],
]
function refuse(): never {
  throw new DOMException('', 'QuotaExceededError')
}
test.each(storageKinds)('with its storage %s the app keeps new values, and no old one comes back', async (_, spoil) => {
  localStorage.setItem('shopId', '"1"')
  vi.resetModules()
  spoil()
  const { storage } = await import('@/kit/storage')
  storage.set('shopId', '2')
  expect(storage.get('shopId')).toBe('2')
  storage.clear()
  expect(storage.get('shopId')).toBeUndefined()
  vi.restoreAllMocks()
  vi.resetModules()
  expect((await import('@/kit/storage')).storage.get('shopId')).toBeUndefined()
})

test('in a full storage the cached home tab gives way to what is written', async () => {
  vi.resetModules()
  const { storage } = await import('@/kit/storage')
  storage.set('home', { headlines: ['早安'] })
  const { setItem } = Storage.prototype
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    if (this.getItem('home')) refuse()
    setItem.call(this, key, text)
  })
  storage.set('unsettledPayments', { 'a top-up': 1 })
  expect(localStorage.getItem('unsettledPayments')).toContain('a top-up')
})

test('files can be stored again after the phone has once failed to open their storage', async () => {
  const open = vi.fn(() => {
    const asked = { error: new Error('Connection lost'), onerror: () => {} }
    queueMicrotask(() => asked.onerror())
    return asked
  })
  vi.stubGlobal('indexedDB', { open })
  const { fileStorage } = await import('@/kit/fileStorage')
  for (const call of [fileStorage.getAll, fileStorage.clear]) await expect(call()).rejects.toThrow('Connection lost')
  expect(open).toHaveBeenCalledTimes(2)
})
