import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { vi } from 'vitest'
import { isShown, openApp } from '../support/app'

/** Opens a page as user 3, who leads a community and has applications in every state. */
export const openAsAgent = (address: string, options: Parameters<typeof openApp>[1] = {}) =>
  openApp(`#/pages/${address}`, { as: '13800000003', ...options })

/** The queries of the shown section with this name. */
export const section = (name: string) =>
  vi.waitFor(() => {
    const shown = screen.queryAllByLabelText(name, { selector: 'section' }).find(isShown)
    if (!shown) throw new Error(`The section "${name}" is not shown`)
    return within(shown)
  })

export const tapInSection = async (name: string, button: string | RegExp) =>
  user.click(await (await section(name)).findByRole('button', { name: button }))
