import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { isShown } from '../support/app'
import { rowOf } from '../support/steps'

export const tapIn = async (row: string | RegExp, button: string) =>
  user.click((await rowOf(row)).getByRole('button', { name: button }))

export const shownTexts = (text: RegExp) =>
  screen
    .queryAllByText(text)
    .filter(isShown)
    .map(element => element.textContent.trim())
