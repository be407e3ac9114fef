import { refuse } from '../../../core/refuse'
import { table } from '../../../core/tables'
import { day, hour } from '../../../core/time'
import { isService, orders, type OrderParcel, type OrderRecord } from '../orders'
import { firstShipments, stationTimes } from './seed'

export const couriers = [
  '顺丰速运',
  '中通快递',
  '圆通速递',
  '韵达快递',
  '申通快递',
  '京东物流',
  '邮政EMS',
  '极兔速递',
].map((name, index) => ({ id: index + 1, name }))

/** What a courier knows under one tracking number. */
export interface Shipment {
  /** The tracking number. */
  id: string
  courier: string
  /** When it reached each station so far. */
  times: number[]
  /** The `gl_status` of what went wrong at the last of them. */
  mishap?: keyof typeof mishaps
  /** From the buyer back to the shop. */
  isReturn?: boolean
}
export const shipments = table<Shipment>('shipments', firstShipments)

const mishaps = {
  2: '收件人电话无法接通，快件暂存网点，请联系派件员',
  4: '收件人拒收，快件已退签',
  6: '快件正在退回寄件人',
  7: '该地址超出派送范围，快件已转交当地邮政投递',
}
/** Every parcel takes this way: each station's `gl_status` and text. */
const route = (from: string, to: string): [state: number, text: string][] => [
  [1, `【${from}】快递员已上门揽收`],
  [0, `【${from}】快件已发往楚雄转运中心`],
  [0, `【楚雄市】快件已到达楚雄转运中心，正发往${to}`],
  [0, `【${to}】快件已到达营业点`],
  [5, `【${to}】派件员杨师傅正在派送，请保持电话畅通`],
  [3, '快件已送达，本人签收，感谢使用'],
]
const routeOf = ({ isReturn }: Shipment) => (isReturn ? route('大理市', '昆明市') : route('昆明市', '大理市'))

/** The latest first. */
export function stationsOf(shipment: Shipment) {
  const way = routeOf(shipment)
  if (shipment.mishap) way[shipment.times.length - 1] = [shipment.mishap, mishaps[shipment.mishap]]
  return shipment.times.map((at, index) => ({ at, state: way[index]![0], text: way[index]![1] })).toReversed()
}
export const isUnderWay = (shipment: Shipment) => !shipment.mishap && shipment.times.length < routeOf(shipment).length

export function advance(shipment: Shipment) {
  if (!isUnderWay(shipment)) refuse('快件已不在运输中')
  shipment.times.push(Date.now())
}

/** The courier picks a parcel up. What doesn't look like a tracking number stays unknown to him. */
export function handOver(courier: string, number: string, { isReturn = false } = {}) {
  if (/^[a-z]{0,4}\d{6,20}$/i.test(number) && !shipments.get(number))
    shipments.add({ id: number, courier, times: [Date.now()], isReturn })
}

const ordinaryNumber = ({ id }: OrderRecord) => `SF10${73_000_000 + id}`

export function parcelsOf(order: OrderRecord): OrderParcel[] {
  if (!order.shippedAt || isService(order)) return []
  return order.parcels ?? [{ courier: '顺丰速运', number: ordinaryNumber(order), line: 0 }]
}

/** Undefined: no courier knows the number. An order's ordinary parcel is put on record when it is first asked for. */
export function shipmentOf(number: string) {
  const known = shipments.get(number)
  if (known) return known
  const order = orders.find(one => ordinaryNumber(one) === number && !one.parcels && parcelsOf(one).length)
  if (!order) return undefined
  const shippedAt = order.shippedAt!
  const isFresh = order.status === 2 && Date.now() - shippedAt < day
  const reached = order.status === 2 ? 2 + (order.id % 4) : 6
  const times = isFresh ? [shippedAt] : stationTimes(reached, Math.min(shippedAt + 40 * hour, Date.now()))
  return shipments.add({ id: number, courier: parcelsOf(order)[0]!.courier, times })
}
