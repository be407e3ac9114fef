import { screen } from '@testing-library/dom'
import { expect, vi } from 'vitest'
import { isAt } from '../support/address'
import { isShown } from '../support/app'
import { nextCall } from '../support/presets'
import { tap } from '../support/screen'
import { until } from '../support/wait'

/* What the tests of the mall share. */

export const refuseOnce = (action: string, msg: string) => nextCall(action, { msg })
/** The host acts, and the app doesn't learn of it. */
export const loseAnswerOnce = (action: string) => nextCall(action, { does: 'http502' })

/** Replaces the `data` of the next reply to `action`. */
export function changeReplyOnce<Data>(action: string, change: (data: Data) => unknown) {
  const send = fetch
  vi.stubGlobal('fetch', async (input: string | URL, init?: RequestInit) => {
    if (!String(input).includes(action)) return send(input, init)
    vi.stubGlobal('fetch', send)
    const reply = await (await send(input, init)).json()
    return Response.json({ ...reply, data: change(reply.data) })
  })
}
/** Many hosts write every number as a text. */
export const numbersAsTexts = (data: unknown): unknown =>
  JSON.parse(JSON.stringify(data, (_, value) => (typeof value === 'number' ? String(value) : value)))

/** Logs the shopper in on the login page that has just been asked for. */
export async function logInAsShopper() {
  await isAt('login/login')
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
