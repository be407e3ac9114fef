/*
 * Builds the rows that the warehouse tables start with. They refer to each other by fixed ids: an
 * item names its warehouse, and a movement names its item through `seededItems`. Stock is nowhere
 * written down, so changing a movement here changes the counts that follow from it. Times count
 * back from the present, which keeps the rows equally old whenever they are built.
 */
import { day, minute } from '../../../core/time'
import { warehouseParcelNumber } from '../../order/logistics/seed'
import { articleNamed, discontinued } from './articles'
import type { Addressee, Item, Movement, ShipmentState, Warehouse } from './types'

export const firstWarehouses = (): Warehouse[] => [
  { id: 12, owner: 3 },
  { id: 15, owner: 1 },
  { id: 16, owner: 5 },
]

/** The ids of the seeded items. Those without a prefix lie in the agent's warehouse, number 12. */
export const seededItems = {
  honey: 1,
  grapes: 2,
  apples: 3,
  shopperHoney: 4,
  shopperCartons: 5,
  tea: 6,
  rice: 7,
  discontinued: 8,
  grocerTea: 9,
  grocerHoney: 10,
}
/**
 * `discontinued` is left out because the imported article already has that name.
 */
const { honey, grapes, apples, shopperHoney, shopperCartons, tea, rice, grocerTea, grocerHoney } = seededItems

/**
 * An article has no `id` or `warehouse` field, so the spread can't replace the two before it.
 */
export const firstItems = (): Item[] => [
  { id: honey, warehouse: 12, ...articleNamed('山野土蜂蜜 500g') },
  { id: grapes, warehouse: 12, ...articleNamed('阳光青提') },
  { id: apples, warehouse: 12, ...articleNamed('红富士苹果') },
  { id: shopperHoney, warehouse: 15, ...articleNamed('山野土蜂蜜 500g') },
  { id: shopperCartons, warehouse: 15, ...articleNamed('山野土蜂蜜 12瓶') },
  { id: tea, warehouse: 12, ...articleNamed('雨前云雾绿茶 125g') },
  { id: rice, warehouse: 12, ...articleNamed('沙溪软米 5kg') },
  { id: seededItems.discontinued, warehouse: 12, ...discontinued },
  { id: grocerTea, warehouse: 16, ...articleNamed('雨前云雾绿茶 125g') },
  { id: grocerHoney, warehouse: 16, ...articleNamed('山野土蜂蜜 500g') },
]

const customers = [
  ['杨春燕', '云南省昆明市五华区翠湖北路2号云大教工宿舍5栋302'],
  ['李明远', '四川省成都市锦江区东大街芷泉段88号时代豪庭1单元1806'],
  ['赵阿姨', '云南省大理白族自治州大理市下关街道建设路41号'],
  ['何思齐', '浙江省杭州市西湖区文三路259号昌地火炬大厦3号楼前台'],
  ['马文博', '陕西省西安市雁塔区小寨西路26号'],
] as const
/**
 * Goes round the five customers: index 7 gives the third, with a phone ending in 4102. The message
 * follows the index itself, so only multiples of 3 have one.
 */
export function customer(index: number): Addressee {
  const [name, address] = customers[index % customers.length]!
  return { name, phone: `1390000${4100 + (index % customers.length)}`, address, message: index % 3 ? '' : '请放快递柜' }
}

/**
 * Adds 20 to 419 minutes so that the times of day differ. The same days give the same extra: for 3
 * it is 20 + 411 % 400, or 31 minutes.
 */
export const daysAgo = (days: number) => Date.now() - days * day - (20 + ((days * 137) % 400)) * minute

/**
 * `firstMovements` numbers the movements by their place in its list, so inserting one shifts the
 * ids after it.
 */
type Seed = Omit<Movement, 'id'>
/**
 * The order number joins days and item: item 1 bought 150 days ago gets CX68850601.
 */
const purchase = (item: number, count: number, days: number): Seed => ({
  kind: 'purchase',
  item,
  count,
  at: daysAgo(days),
  orderNumber: `CX${69_000 - days}${600 + item}`,
})
/**
 * Each pair is a user and the item in that user's warehouse. A gift takes two movements, one for
 * each stock, and each names the user at the other end.
 */
const gift = ([giver, from]: number[], [receiver, to]: number[], count: number, days: number): Seed[] => [
  { kind: 'giftOut', item: from!, count, at: daysAgo(days), other: receiver },
  { kind: 'giftIn', item: to!, count, at: daysAgo(days), other: giver },
]
/**
 * The days also pick the receiver, so `state` comes without one.
 */
const shipment = (item: number, count: number, days: number, state: Omit<ShipmentState, 'to'>): Seed => ({
  kind: 'shipment',
  item,
  count,
  at: daysAgo(days),
  shipment: { ...state, to: customer(days) },
})
/**
 * The parcel number is made from the days alone; the calls below each use different days.
 */
const byCourier = (item: number, days: number) =>
  shipment(item, 2, days, { status: 'shipped', courier: '中通快递', trackingNumber: warehouseParcelNumber(days) })

/** The agent is left with 20 honey, 14 grapes, 8 apples, 10 tea (4 of them to give), no rice and 5 discontinued. */
export const firstMovements = (): Movement[] =>
  [
    // Movements 1 to 7: a shipment in each state, and one that took the last of its goods.
    shipment(honey, 6, 0, { status: 'pending' }),
    shipment(rice, 12, 1, { status: 'pending' }),
    shipment(grapes, 2, 2, { status: 'cancelling' }),
    byCourier(honey, 3),
    shipment(apples, 4, 4, { status: 'shipped', courier: '自提', trackingNumber: 'ZT20417' }),
    shipment(apples, 3, 6, { status: 'cancelled' }),
    shipment(seededItems.discontinued, 1, 7, { status: 'pending' }),
    { kind: 'return' as const, item: apples, count: 3, at: daysAgo(5) },
    ...Array.from({ length: 18 }, (_, index) => byCourier([honey, grapes, apples][index % 3]!, 12 + index * 7)),
    ...[150, 100, 50, 20].flatMap(days => [
      purchase(honey, 12, days),
      purchase(grapes, 7, days + 1),
      purchase(apples, 6, days + 2),
    ]),
    purchase(rice, 12, 30),
    purchase(tea, 4, 40),
    purchase(seededItems.discontinued, 6, 170),
    purchase(grocerTea, 20, 60),
    purchase(shopperCartons, 2, 25),
    ...gift([5, grocerTea], [3, tea], 6, 9),
    ...gift([3, honey], [1, shopperHoney], 6, 8),
    ...gift([3, honey], [5, grocerHoney], 2, 45),
  ].map((movement, index) => ({ ...movement, id: index + 1 }))
