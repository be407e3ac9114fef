import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { runAction } from '../../sandbox/core/panel/areas'
import { isShown, openApp } from '../support/app'

export const member = '13800000003'
export const open = (page: string, options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/rereda/${page}`, { as: member, ...options })
export type App = Awaited<ReturnType<typeof open>>

/** Sets the clock to 18 June 2025: near a month's end the phone and the host, which is in China, differ on the month. */
export const goToMidJune = () =>
  void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 5, 18, 12), shouldAdvanceTime: true })

export const isAt = (page: string) => vi.waitFor(() => expect(location.hash).toBe(`#/pages/rereda/${page}`))
export const onPanel = (row: string, button: string, typed = {}) =>
  runAction({ '/': JSON.stringify(['Community', row, button]), ...typed })

const shown = (selector: string) => [...document.querySelectorAll<HTMLElement>(selector)].filter(isShown)
export const rows = () => shown('.ruled-rows > * > *').map(row => row.textContent)
/** The figure at the top of a log. */
export const total = () => shown('output')[0]?.textContent

export const expectLastSent = (app: App, action: string, fields: object) =>
  vi.waitFor(() => expect(app.sentTo(action).at(-1)).toMatchObject(fields))

export async function search(app: App, hint: string, word: string) {
  await app.type(hint, word)
  await user.keyboard('{Enter}')
}

export const turnWheel = (wheel: number, text: string | number) =>
  user.click(within(shown('.van-picker-column')[wheel]!).getByText(String(text)))

/** Picks today's date in another year, in a ranking's sheet. */
export async function pickDay(app: App, prompt: string, year: number) {
  await app.tap(prompt)
  await app.see('确认')
  await turnWheel(0, year)
  await app.tap('确认')
  await app.gone('确认')
}
