import { expect } from 'vitest'
import { staysTrue } from '../support/address'
import { isShown } from '../support/app'
import { refusedActions } from '../support/refusals'

/** An address after "#/pages/", and texts that only the right record puts on that page. */
export type Target = [address: string, ...shows: string[]]

export const topPage = () => document.querySelector<HTMLElement>('.page:not(.under)')!

/** An element's own text, and what stands in for a text: a label, a placeholder or a frame's address. */
export function wordsOf(element: Element) {
  const text = [...element.childNodes].flatMap(node => (node.nodeType === Node.TEXT_NODE ? node.textContent! : []))
  const names = element.tagName === 'IFRAME' ? ['src'] : ['aria-label', 'alt', 'placeholder']
  return [text.join('').trim(), ...names.map(name => element.getAttribute(name))].filter(word => !!word) as string[]
}

const shownText = () => [...topPage().querySelectorAll('*')].filter(isShown).flatMap(wordsOf).join(' ')

/** Waits for the page and its content. The host must have refused nothing on the way. */
export async function arriveAt(...[address, ...shows]: Target) {
  await staysTrue(() => {
    expect(decodeURIComponent(location.hash)).toBe(`#/pages/${address}`)
    expect(topPage()?.dataset.route).toBe(`pages/${address.split('?')[0]}`)
    const text = shownText()
    for (const part of shows) expect(text).toContain(part)
  })
  expect(refusedActions(), 'refused actions').toEqual([])
}
