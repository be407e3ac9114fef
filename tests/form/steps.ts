import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { vi } from 'vitest'
import { isShown } from '../support/app'

/** The element of the field with this title. */
export const question = (title: string) =>
  vi.waitFor(() => {
    const found = screen.queryAllByLabelText(title, { selector: 'section' }).find(isShown)
    if (!found) throw new Error(`There is no field "${title}"`)
    return found
  })

/** Taps a text inside an element. Of several it takes the last, which is that of an open sheet. */
export async function tapTextIn(element: HTMLElement, text: string) {
  const target = await vi.waitFor(() => {
    const found = within(element).queryAllByText(text).findLast(isShown)
    if (!found) throw new Error(`"${text}" is not shown there`)
    return found
  })
  await user.click(target)
}

/** Chooses regions in three pickers, from the province down. */
export async function chooseArea(element: HTMLElement, ...names: string[]) {
  for (const [level, name] of names.entries()) {
    await user.click(element.querySelectorAll('button.field')[level]!)
    await tapTextIn(element, name)
  }
}

/** Taps the confirmation's own 提交. */
export async function confirmForm() {
  await tapTextIn((await screen.findByText('请确认填写内容是否正确')).closest('form')!, '提交')
}

/** Opens another page of the running app, as a scanned code would. */
export const openAddress = async (address: string) => (await import('@/kit/pages')).openAddress(address)
