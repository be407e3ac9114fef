import { action, type PanelCard } from '../../core/panel/card'
import { people } from '../../core/people'
import { minute } from '../../core/time'
import { deadline, fulfil, isService, orders, shopOf } from './orders'

const lastMinute = (order: Parameters<typeof deadline>[0]) => (order.madeAt -= deadline(order) - Date.now() - minute)

/** Lets a tester ship paid orders and bring an unpaid order's deadline forward. */
export const merchantCard: PanelCard = {
  title: 'Merchants',
  rows: () =>
    orders
      .filter(order => !order.hidden && (order.status < 2 || (order.status === 2 && isService(order))))
      .toSorted((a, b) => b.madeAt - a.madeAt)
      .slice(0, 20)
      .map(order => ({
        id: order.id,
        title: order.lines[0]!.goods.title,
        picture: order.lines[0]!.sku.picture,
        text: `${shopOf(order).name} → ${people.get(order.user)!.nickname} · ${order.status ? 'paid' : 'unpaid'}`,
        actions: [
          order.status
            ? action(isService(order) ? 'Verify' : 'Ship', () => fulfil(order))
            : action('One minute left to pay', () => lastMinute(order)),
        ],
      })),
}
