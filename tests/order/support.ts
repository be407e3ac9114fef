import type { Preset } from '../../sandbox'
import { orders } from '../../sandbox/areas/order/orders'
import { openApp, shopper } from '../support/app'
import { nextCall } from '../support/presets'
import { cards } from '../support/steps'

/** What the host does with the next call of an action under `order_operate/`. */
export const nextOrderCall = (action: string, outcome: Partial<Preset>) => nextCall(`order_operate/${action}`, outcome)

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
