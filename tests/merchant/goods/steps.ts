import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { vi } from 'vitest'
import { isShown } from '../../support/app'

/** The shown card that holds this text. */
export const cardOf = (text: string) =>
  vi.waitFor(() => {
    const card = screen.getAllByRole('article').find(one => isShown(one) && one.textContent.includes(text))
    if (!card) throw new Error(`No card holds "${text}"`)
    return card
  })

export const titles = () =>
  screen
    .queryAllByRole('article')
    .filter(isShown)
    .map(card => card.querySelector('h2')!.textContent)

export const tapOn = async (cardText: string, name: string | RegExp, role = 'button') =>
  user.click(await within(await cardOf(cardText)).findByRole(role, { name }))

export const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')
