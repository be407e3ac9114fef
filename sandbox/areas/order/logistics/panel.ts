import { action, type PanelCard } from '../../../core/panel/card'
import { orders } from '../orders'
import { advance, isUnderWay, parcelsOf, shipmentOf, shipments, stationsOf, type Shipment } from './shipments'

/** The return parcels, and the parcels of the orders that were shipped last. */
function underWay() {
  const shipped = orders
    .filter(({ status }) => status === 2)
    .toSorted((a, b) => (b.shippedAt ?? 0) - (a.shippedAt ?? 0))
  const ofOrders = shipped
    .slice(0, 20)
    .flatMap(order => parcelsOf(order).flatMap(({ number }) => shipmentOf(number) ?? []))
  const returns = shipments.filter(({ isReturn }) => isReturn).toReversed()
  return [...new Set<Shipment>([...returns, ...ofOrders])].filter(isUnderWay).slice(0, 20)
}

export const courierCard: PanelCard = {
  title: 'Couriers',
  rows: () =>
    underWay().map(shipment => ({
      id: shipment.id,
      title: `${shipment.courier} ${shipment.id}${shipment.isReturn ? ' (return)' : ''}`,
      picture: 'pic/package.png',
      text: stationsOf(shipment)[0]!.text,
      actions: [action('Next station', () => advance(shipment))],
    })),
}
