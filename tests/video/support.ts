import { within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import { videos } from '../../sandbox/areas/video/videos'
import { isShown, openApp, settle, shopper } from '../support/app'
import { named } from '../support/screen'

/** The titles of the sandbox's two newest videos. */
export const [first, second] = ['霜降后的红富士，掰开就是冰糖心', '盖碗不烫手的三个小窍门']
export const videoTitled = (title: string) => videos.find(video => video.title === title)!

const titleOf = (element: Element) => element.closest('article')!.querySelector('h2 + p')!.textContent
/** The titles of all videos that run, on any page. */
export const playing = () => [...document.querySelectorAll('video')].filter(video => !video.paused).map(titleOf)
export const expectPlaying = (...titles: string[]) => vi.waitFor(() => expect(playing()).toEqual(titles))

const currentVideo = () => [...document.querySelectorAll('video')].find(one => isShown(one) && !one.closest('[inert]'))!
export const currentRow = () => currentVideo().closest('article')!
export const rowButton = (name: string) => within(currentRow()).getByRole('button', { name: named(name) })
export const tapInRow = (name: string) => user.click(rowButton(name))

/** Drags the top page's pager, and skips to the end of the snap unless that is to go on. */
export async function swipe(x: number, y: number, { endsSnap = true } = {}) {
  const area = [...document.querySelectorAll('.touch-none')].find(isShown)!
  const animate = vi.spyOn(Element.prototype, 'animate')
  const fire = (type: string, part: number) =>
    area.dispatchEvent(new PointerEvent(type, { bubbles: true, clientX: 200 + x * part, clientY: 400 + y * part }))
  fire('pointerdown', 0)
  fire('pointermove', 1)
  fire('pointerup', 1)
  if (endsSnap) for (const { value } of animate.mock.results) (value as Animation).finish()
  animate.mockRestore()
  await settle()
}
export async function swipeUp(times = 1) {
  for (let i = 0; i < times; i++) await swipe(0, -200)
}
export const swipeDown = () => swipe(0, 200)

export async function openFeed(options: Parameters<typeof openApp>[1] = { as: shopper }) {
  const app = await openApp('#/pages/tabBar/video', options)
  await expectPlaying(first)
  return app
}
