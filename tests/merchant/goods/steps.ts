import { screen } from '@testing-library/dom'
import { isShown } from '../../support/app'

export const titles = () =>
  screen
    .queryAllByRole('article')
    .filter(isShown)
    .map(card => card.querySelector('h2')!.textContent)

export const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? 'null')
