import { beforeAll, expect, test, vi } from 'vitest'
import { colors } from '@/kit/colors'
import { openApp } from '../support/app'

const as = '13800000001'
beforeAll(() => document.head.insertAdjacentHTML('beforeend', '<meta name="theme-color">'))
const barIs = (colour: string) =>
  vi.waitFor(() => expect(document.querySelector('meta[name=theme-color]')!.getAttribute('content')).toBe(colour))

test('the cover of the moments darkens the status bar only while the chat tab shows it', async () => {
  const { tap } = await openApp('#/pages/tabBar/chatNew', { as })
  await tap('朋友圈')
  await barIs(colors.muted)
  await tap('通讯录')
  await barIs(colors.paper)
})

test("after a black overlay the status bar has the page's colour again", async () => {
  const { back } = await openApp('#/pages/template/shop/shop?id=1', { as })
  await barIs(colors.ink)
  // Each opened app has modules of its own.
  const { openDarkOverlay } = await import('@/kit/overlay')
  void openDarkOverlay({ render: () => null })
  await barIs('black')
  back()
  await barIs(colors.ink)
})
