import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { isShown } from '../support/app'
import { see } from '../support/screen'

/** The list row that shows this text. */
export const rowOf = async (text: string | RegExp) => within((await see(text)).closest('article')!)
export const tapIn = async (row: string | RegExp, button: string) =>
  user.click((await rowOf(row)).getByRole('button', { name: button }))

export const shownTexts = (text: RegExp) =>
  screen
    .queryAllByText(text)
    .filter(isShown)
    .map(element => element.textContent.trim())
