import { screen, within } from '@testing-library/dom'
import user from '@testing-library/user-event'
import { expect, vi } from 'vitest'
import type { Preset } from '../../sandbox'
import { orders } from '../../sandbox/areas/order/orders'
import { isShown, openApp, shopper } from '../support/app'
import { nextCall } from '../support/presets'

/** What the host does with the next call of an action under `order_operate/`. */
export const nextOrderCall = (action: string, outcome: Partial<Preset>) => nextCall(`order_operate/${action}`, outcome)

/** The cards of the page on top, once there are that many. */
export const cards = (count: number) =>
  vi.waitFor(() => {
    const found = screen.queryAllByRole('article').filter(isShown)
    expect(found).toHaveLength(count)
    return found
  })

export const tapIn = async (card: HTMLElement, name: string | RegExp, role = 'button') =>
  user.click(await within(card).findByRole(role, { name }))

/** The shopper's order list, holding only the orders of these ids, in this order. */
export async function openOrderList(...ids: number[]) {
  const app = await openApp('#/pages/order/order_list', {
    as: shopper,
    prepare() {
      for (const order of orders.all) order.hidden = !ids.includes(order.id)
      ids.forEach((id, index) => (orders.get(id)!.madeAt = Date.now() - index * 1000))
    },
  })
  await cards(ids.length)
  return app
}
