import { fireEvent } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { openApp, settle, shopper } from '../support/app'

/** happy-dom has no layout: here a page is 400 px wide, and every chapter with a body has `pageCount` of them. */
function fakeLayout(pageCount: number) {
  const width = vi.spyOn(HTMLElement.prototype, 'clientWidth', 'get').mockReturnValue(400)
  const boxes = vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    return new DOMRect(this.matches('.chapter > footer') ? (pageCount - 1) * 400 : 0, 0, 400, 33)
  })
  onTestFinished(() => [width, boxes].forEach(spy => spy.mockRestore()))
}

/** The current page as "title page", the page counted from 1. */
export function shownPage() {
  const chapter = document.querySelector<HTMLElement>('.page:not(.under) .current .chapter')
  const shift = Number(/\d+/.exec(chapter?.style.transform ?? ''))
  return chapter ? `${chapter.querySelector('h2')!.textContent} ${shift / 100 + 1}` : ''
}
export const reach = (page: string) => vi.waitFor(() => expect(shownPage()).toBe(page))

/** A finger that passes these positions. */
export async function dragThrough(...[first, ...rest]: number[]) {
  const stack = document.querySelector('.page-stack')!
  stack.setPointerCapture = () => {}
  fireEvent.pointerDown(stack, { clientX: first, isPrimary: true })
  for (const clientX of rest) fireEvent.pointerMove(stack, { clientX, isPrimary: true })
  fireEvent.pointerUp(stack, { isPrimary: true })
  await nextTick()
}
export const forward = () => dragThrough(300, 200, 100)
export const backward = () => dragThrough(100, 200, 300)

type Options = Parameters<typeof openApp>[1] & { pageCount?: number }
export async function openReader(query: string, { pageCount = 1, ...options }: Options = {}) {
  fakeLayout(pageCount)
  const app = await openApp(`#/pages/book/read?${query}`, { as: shopper, ...options })
  await app.see('菜单')
  await settle()
  return {
    ...app,
    async fromMenu(entry: string) {
      await app.tap('菜单')
      await app.tap(entry)
    },
    /** Waits until the reader has asked for this chapter and has the answer. */
    async hasRead(id: number) {
      await vi.waitFor(() => expect(app.sentTo('book/sectionDetail')).toContainEqual({ id: String(id) }))
      await settle()
    },
    /** Taps a link under the current chapter. */
    async tapLink(text: string) {
      const links = [...document.querySelectorAll('.current .chapter > footer button')]
      await user.click(links.find(link => link.textContent.startsWith(text))!)
    },
  }
}
