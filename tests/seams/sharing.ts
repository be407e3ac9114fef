// Steps that the tests of codes and of shares have in common.
import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { staysTrue } from '../support/address'
import { isShown, openApp } from '../support/app'
import { decodePicture, provideCanvas } from '../support/canvas'
import { keepLocalFiles } from '../support/localFiles'
import { topPage } from './arrival'

export type App = Awaited<ReturnType<typeof openApp>>
export type Step = (app: App) => Promise<unknown>

export const mobileOf = (id: number) => `138${String(id).padStart(8, '0')}`

/** Opens a page on a phone that can draw. */
export async function openToShare(page: string, userId: number, prepare?: () => unknown) {
  provideCanvas()
  const app = await openApp(`#/pages/${page}`, { as: mobileOf(userId), prepare })
  keepLocalFiles()
  return app
}

/** Runs the steps in order. A text is tapped. */
export async function walk(app: App, steps: (string | Step)[]) {
  for (const step of steps) await (typeof step === 'string' ? app.tap(step) : step(app))
}

export const press = (name: string) => (app: App) => app.press(name)
/** Taps a button of the row with this text. */
export const inRow = (text: string, name: string) => async (app: App) => {
  const row = (await app.see(text)).closest<HTMLElement>('.van-swipe-cell, article, .card')!
  await user.click(await within(row).findByText(name))
}

/** Waits until the page on top is this one and shows the text. Without a query, any query will do. */
export const arrivesAt = (page: string, text: string) =>
  staysTrue(() => {
    const address = decodeURIComponent(location.hash)
    expect(page.includes('?') ? address : address.split('?')[0]).toBe(`#/pages/${page}`)
    expect(topPage().textContent).toContain(text)
  })

/** Reads the QR code in the first shown picture with this description. */
export async function readCode(alt: string) {
  const picture = await vi.waitFor(() => {
    const found = screen.getAllByAltText<HTMLImageElement>(alt).find(isShown)
    if (!found) throw new Error(`"${alt}" is not shown`)
    return found
  })
  return decodePicture(picture.src)
}
