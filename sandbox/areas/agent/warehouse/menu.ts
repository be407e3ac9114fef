import type { Person } from '../../../core/people'
import { warehouseOf } from './stock'

/** The home tab's menu entries for a warehouse's owner: no page of the app leads to these two. */
export function warehouseMenu(visitor: Person | undefined): [path: string, emoji: string, text: string][] {
  const warehouse = visitor && warehouseOf(visitor)
  if (!warehouse) return []
  return [
    [`/pages/house/orderList?type=1&hid=${warehouse.id}`, 'package', '云仓订单'],
    [`/pages/house/moneyRecord?hid=${warehouse.id}`, 'ledger', '云仓资金'],
  ]
}
