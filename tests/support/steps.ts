import { screen, within } from '@testing-library/dom'
import { vi } from 'vitest'
import { isShown, press, see } from './screen'

/** The queries of the list row that shows this text. */
export const rowOf = (text: string | RegExp) => vi.waitFor(async () => within((await see(text)).closest('article')!))

/** The shown input with this placeholder. */
export const field = (hint: string) => screen.queryAllByPlaceholderText<HTMLInputElement>(hint).find(isShown)!
export const valueIn = (hint: string) => field(hint).value

/** Runs what a pull-down runs; settles when its indicator would end. */
export async function pullDown() {
  const { topPage } = await import('@/kit/pages')
  await Promise.all(topPage.value!.hooks.pullDown.map(async hook => hook()))
}

/** Taps the pay password on its keypad. */
export async function typePassword(digits = '111111') {
  await see('请输入支付密码')
  for (const digit of digits) await press(digit)
}
