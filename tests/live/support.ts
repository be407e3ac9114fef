/*
 * Collects the trimmed texts of the shown elements that match a pattern; without a match the list
 * is empty.
 */
import { screen } from '@testing-library/dom'
import { isShown } from '../support/app'

export const shownTexts = (text: RegExp) =>
  screen
    .queryAllByText(text)
    .filter(isShown)
    .map(element => element.textContent.trim())
