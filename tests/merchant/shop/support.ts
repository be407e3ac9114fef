import { screen } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { startIn } from '../../../sandbox/areas/merchant/shops'
import { isShown, openApp } from '../../support/app'

export const business = '#/pages/business'
export const merchant = '13800000004'

type Options = Parameters<typeof openApp>[1]
export const openInOnlineShop = (page: string, options?: Options) =>
  openApp(`${business}/${page}`, { as: merchant, stored: startIn(2, 1), ...options })
export const openInStore = (page: string) => openInOnlineShop(page, { stored: startIn(7, 2) })

export const storedShop = () =>
  ['shopId', 'shopType', 'shopStatus'].map(key => JSON.parse(localStorage.getItem(key) ?? 'null'))

export const labelled = (label: string) => screen.queryAllByLabelText<HTMLInputElement>(label).find(isShown)!
export async function fillIn(label: string, text: string) {
  await user.clear(labelled(label))
  await user.type(labelled(label), text)
}
