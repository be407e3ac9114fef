import { expect, onTestFinished, test, vi } from 'vitest'
import { openApp, shopper } from '../support/app'

const focused = () => {
  const { role, ariaLabel, textContent } = document.activeElement as HTMLElement
  return `${role ?? ''} ${ariaLabel ?? textContent!.trim()}`.trim()
}

test.each([
  ['a screen reader is led to a page, to its popup, and back to where it was', true],
  ['so it is on an iPhone, where a tapped button gets no focus', false],
])('%s', async (_, focusesButtons) => {
  const keepFocus = (event: Event) => focusesButtons || event.preventDefault()
  addEventListener('mousedown', keepFocus)
  onTestFinished(() => removeEventListener('mousedown', keepFocus))
  const app = await openApp('#/pages/template/wallet/income', { as: shopper })
  await vi.waitFor(() => expect(focused()).toBe('能量收益'))
  await app.tap('收益说明')
  await vi.waitFor(() => expect(focused()).toBe('dialog 收益说明'))
  app.back()
  await vi.waitFor(() => expect(focused()).toBe('收益说明'))

  await app.tap('待收益')
  await vi.waitFor(() => expect(focused()).toBe('待收益明细'))
  expect(document.title).toBe('待收益明细')
  app.back()
  await vi.waitFor(() => expect(focused()).toContain('待收益'))
})

test.each([
  ['pages/template/set/info', '生日', '生日'],
  ['pages/template/statistics/goods/stock', /^\d{4}-\d\d$/, '日期选择'],
])('a popup of %s without a heading is announced by its title', async (route, button, title) => {
  const app = await openApp(`#/${route}`, { as: shopper })
  await app.tap(button)
  await vi.waitFor(() => expect(focused()).toBe(`dialog ${title}`))
})
