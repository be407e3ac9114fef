import { screen } from '@testing-library/dom'
import { expect } from 'vitest'
import { isAt } from '../support/address'
import { isShown } from '../support/app'
import { tap } from '../support/screen'
import { until } from '../support/wait'

/* What the tests of the mall share. */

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
