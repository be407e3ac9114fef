import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { isShown, press, see, tap } from './screen'
import { pause } from './wait'

/** The queries of the list row that shows this text. */
export const rowOf = (text: string | RegExp) => vi.waitFor(async () => within((await see(text)).closest('article')!))

const shownCards = () => screen.queryAllByRole('article').filter(isShown)

/** The cards of the page on top, once there are that many. */
export const cards = (count: number) =>
  vi.waitFor(() => {
    const found = shownCards()
    expect(found).toHaveLength(count)
    return found
  })

/** The first card that holds all of these texts. */
export const cardWith = (...texts: string[]) =>
  vi.waitFor(() => {
    const found = shownCards().find(card => texts.every(text => card.textContent!.includes(text)))
    expect(found, texts.join(', ')).toBeDefined()
    return found!
  })

/** Taps what has this name within an element. */
export const tapIn = async (element: HTMLElement, name: string | RegExp, role = 'button') =>
  user.click(await within(element).findByRole(role, { name }))

/** The same in the first card that holds this text. */
export const tapOnCard = async (text: string, name: string | RegExp, role?: string) =>
  tapIn(await cardWith(text), name, role)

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

/** Another app comes to the front. Call what this returns for the way back. */
export function leaveApp() {
  const spies = [
    vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden'),
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true),
  ]
  document.dispatchEvent(new Event('visibilitychange'))
  return () => {
    for (const spy of spies) spy.mockRestore()
    document.dispatchEvent(new Event('visibilitychange'))
  }
}

/** After a lost answer the button asks before it makes a second record. The user declines. */
export async function declineSecondTry(button: string) {
  await pause()
  await tap(button)
  await see('上次提交可能已经成功，仍要再次提交吗？')
  await press('取消')
}
