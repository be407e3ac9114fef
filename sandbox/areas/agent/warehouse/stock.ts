import type { Person } from '../../../core/people'
import { refuse } from '../../../core/refuse'
import { sum } from '../../../core/rows'
import { table } from '../../../core/tables'
import type { Article } from './articles'
import { firstItems, firstMovements, firstWarehouses } from './seed'
import type { Addressee, Item, Movement, Warehouse } from './types'

/* No count is stored: the totals, the stock and both lists of records all follow from the movements. */
export const warehouses = table<Warehouse>('warehouses', firstWarehouses)
export const items = table<Item>('warehouse items', firstItems)
export const movements = table<Movement>('warehouse movements', firstMovements)

export const warehouseOf = (user: Person) => warehouses.find(({ owner }) => owner === user.id)
export const ownWarehouse = (user: Person, id: string | undefined) =>
  warehouses.find(one => one.owner === user.id && String(one.id) === id) ?? refuse('云仓不存在')

export const itemsIn = ({ id }: Warehouse) => items.filter(({ warehouse }) => warehouse === id)
export const findItem = (user: Person, sku: number) =>
  items.find(item => item.warehouse === warehouseOf(user)?.id && item.sku === sku)
export function ownItem(user: Person, sent: { cloud_store_id: string; csg_id: string }) {
  const own = itemsIn(ownWarehouse(user, sent.cloud_store_id))
  return own.find(({ id }) => String(id) === sent.csg_id) ?? refuse('云仓商品不存在')
}

export const itemOf = ({ item }: Movement) => items.get(item)!
export const piecesIn = (moved: Movement[]) => sum(moved, ({ count }) => count)
const moved = ({ id }: Item, ...kinds: Movement['kind'][]) =>
  piecesIn(movements.filter(({ item, kind }) => item === id && kinds.includes(kind)))

export const cameIn = (item: Item) => moved(item, 'purchase', 'giftIn')
/** A returned shipment counts as never having left. */
export const wentOut = (item: Item) => moved(item, 'shipment', 'giftOut') - moved(item, 'return')
export const stockOf = (item: Item) => cameIn(item) - wentOut(item)
/** What came as a gift can't be given on. */
export const givableOf = (item: Item) => Math.min(stockOf(item), moved(item, 'purchase') - moved(item, 'giftOut'))

/** The user's item for this article. Whoever has no warehouse yet gets one. */
function itemFor(user: Person, article: Article) {
  const warehouse = warehouseOf(user) ?? warehouses.add({ owner: user.id })
  return findItem(user, article.sku) ?? items.add({ ...article, id: undefined, warehouse: warehouse.id })
}

/** Books bought goods into the user's warehouse. */
export const bookIn = (user: Person, article: Article, count: number, orderNumber: string) =>
  movements.add({ kind: 'purchase', item: itemFor(user, article).id, count, at: Date.now(), orderNumber })

function checkCount(count: number, available: number, tooMany: string) {
  if (!Number.isInteger(count) || count < 1) refuse('数量需为正整数')
  if (count > available) refuse(tooMany)
}

/** Takes pieces out of the stock for a shipment, which starts as pending. */
export function shipOut(item: Item, count: number, to: Addressee) {
  checkCount(count, stockOf(item), '云仓库存不足')
  return movements.add({ kind: 'shipment', item: item.id, count, at: Date.now(), shipment: { status: 'pending', to } })
}

export function give(giver: Person, item: Item, count: number, receiver: Person) {
  checkCount(count, givableOf(item), '可转赠库存不足')
  const at = Date.now()
  movements.add({ kind: 'giftOut', item: item.id, count, at, other: receiver.id })
  movements.add({ kind: 'giftIn', item: itemFor(receiver, item).id, count, at, other: giver.id })
}
