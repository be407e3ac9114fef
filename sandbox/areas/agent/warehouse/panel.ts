/*
 * Lists the shipments that wait for the warehouse's side, with buttons to decide on them. A
 * pending one can be shipped; a cancelling one can be approved, which takes it off the list, or
 * refused, which makes it pending again.
 */
import { action, type PanelCard } from '../../../core/panel/card'
import { people } from '../../../core/people'
import { decideCancellation, dispatch } from './shipments'
import { itemOf, movements, warehouses } from './stock'

export const warehouseCard: PanelCard = {
  title: 'Warehouse shipments',
  // Covers the warehouses of all owners, newest movement first.
  rows: () =>
    movements
      .filter(({ shipment }) => shipment?.status === 'pending' || shipment?.status === 'cancelling')
      .toSorted((a, b) => b.at - a.at)
      .map(movement => {
        const item = itemOf(movement)
        // The filter has let through only movements with a shipment, hence the `!`.
        const { status, to } = movement.shipment!
        return {
          id: movement.id,
          title: `${item.title} x${movement.count}`,
          picture: item.picture,
          text: `${people.get(warehouses.get(item.warehouse)!.owner)!.nickname} → ${to.name} · ${status}`,
          actions:
            status === 'pending'
              ? [action('Ship', ({ by }) => dispatch(movement, by), { by: ['中通快递', '自提'] })]
              : [
                  action('Approve the cancellation', () => decideCancellation(movement, true)),
                  action('Refuse it', () => decideCancellation(movement, false)),
                ],
        }
      }),
}
