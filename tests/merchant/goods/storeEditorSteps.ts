import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { isShown, pause, settle, type openApp } from '../../support/app'
import { photos } from '../../support/pictures'

export type App = Awaited<ReturnType<typeof openApp>>

export const isOn = (page: string) =>
  vi.waitFor(() => expect(location.hash.split('?')[0]!.split('/').at(-1)).toBe(page))

/** The card of a SKU, a spec or a group, by its name. */
export const card = async (name: string) =>
  within(
    await vi.waitUntil(
      () => [...document.querySelectorAll<HTMLElement>(`section[aria-label="${name}"]`)].find(isShown),
      5000,
    ),
  )

/** The names of the SKU rows on the page. */
export const skuTitles = () => [...document.querySelectorAll('section > h3')].filter(isShown).map(h => h.textContent)

/** Answers the source sheet that a tap on a picture has opened. */
export async function pickPhoto(app: App, name: string) {
  app.answers.choose = photos(name)
  await app.tap('从本地相册选择')
  await settle()
}

export async function addPictures(app: App) {
  await app.press('商品主图')
  await pickPhoto(app, 'main')
  await app.press('添加图片')
  await pickPhoto(app, 'side')
}

/** Turns a wheel of the open picker to this entry. */
export async function turnTo(text: string) {
  const entries = () => [...document.querySelectorAll('.van-picker-column__item')].filter(isShown)
  await user.click(await vi.waitUntil(() => entries().find(entry => entry.textContent === text)))
}

export async function chooseCategory(app: App, ...path: string[]) {
  await app.tap('商品分类')
  for (const name of path) await turnTo(name)
  await app.tap('确定')
  await app.see(path.join('-'))
}

/** Sends the goods for review, once the client would no longer drop it as a repeat. */
export async function submit(app: App) {
  await pause()
  await app.tap('提交审核')
}
