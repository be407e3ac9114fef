import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { presets, type Preset } from '../../sandbox'
import { isShown } from '../support/app'
import { see } from '../support/screen'

export const preset = (action: string, outcome: Partial<Preset>) =>
  presets.add({ action, does: 'code', code: 0, msg: '操作失败', ms: 0, times: 1, ...outcome })

export const arriveAt = (address: string) => vi.waitFor(() => expect(location.hash).toBe(`#/pages/${address}`))

/** The list row that shows this text. */
export const rowOf = async (text: string | RegExp) => within((await see(text)).closest('article')!)
export const tapIn = async (row: string | RegExp, button: string) =>
  user.click((await rowOf(row)).getByRole('button', { name: button }))

export const shownTexts = (text: RegExp) =>
  screen
    .queryAllByText(text)
    .filter(isShown)
    .map(element => element.textContent.trim())
