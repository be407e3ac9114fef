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
