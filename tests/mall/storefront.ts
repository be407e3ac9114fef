import { screen } from '@testing-library/dom'
import { expect, vi } from 'vitest'
import { presets, type Preset } from '../../sandbox'
import { isShown } from '../support/app'
import { tap } from '../support/screen'
import { until } from '../support/wait'

/* What the tests of search, shops, saved lists and coupons share. */

const once = (action: string, preset: Partial<Preset>) =>
  presets.add({ action, does: 'code', code: 0, msg: '', ms: 0, times: 1, ...preset })
export const refuseOnce = (action: string, msg: string) => once(action, { msg })
/** The host acts, and the app doesn't learn of it. */
export const loseAnswerOnce = (action: string) => once(action, { does: 'http502' })

function interceptOnce(action: string, change: (reply: Response) => Promise<Response>) {
  const send = fetch
  let isDone = false
  vi.stubGlobal('fetch', (input: string | URL, init?: RequestInit) => {
    if (isDone || !String(input).includes(action)) return send(input, init)
    isDone = true
    return send(input, init).then(change)
  })
}
/** The host answers the next call at once, but the app gets the reply only when the returned function is called. */
export function holdReplyOnce(action: string) {
  let release!: () => void
  const released = new Promise<void>(resolve => (release = resolve))
  interceptOnce(action, reply => released.then(() => reply))
  return release
}
export const replyOnce = (action: string, data: unknown) =>
  interceptOnce(action, async () => Response.json({ code: 200, msg: '', data }))

export const opened = (address: string) => until(() => expect(decodeURI(location.hash)).toBe(`#/pages/${address}`))

/** Logs the shopper in on the login page that has just been asked for. */
export async function logInAsShopper() {
  await opened('login/login')
  await tap('已阅读并同意')
  await tap('微信登录')
}

export const shownTexts = (text: string | RegExp) => screen.queryAllByText(text).filter(isShown)
/** The names on the goods cards, in their order. */
export const shownGoods = () =>
  [...document.querySelectorAll('button.goods-card')]
    .filter(isShown)
    .map(card => card.querySelector('span')!.textContent)
export const firstGoodsIs = (word: string) => until(() => expect(shownGoods()[0]).toContain(word))
