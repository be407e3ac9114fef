import { day, hour } from '../../../core/time'
import type { OrderParcel } from '../orders'
import type { Shipment } from './shipments'

type Seed = Pick<Shipment, 'courier' | 'mishap'> & { number: string; /** How many stations. */ reached: number }
const seed = (courier: string, number: string, reached: number, mishap?: Shipment['mishap']): Seed => ({
  courier,
  number,
  reached,
  mishap,
})

const twoNumbers = [seed('顺丰速运', 'SF1428800731', 5), seed('中通快递', '78912004455', 2)]
const oneNumber = seed('圆通速递', 'YT7460021388', 3)
/** In the order of their `gl_status`, from 0. */
const everyState = ([[3], [1], [4, 2], [6], [5, 4], [5], [4, 6], [3, 7]] as const).map(([reached, mishap], index) =>
  seed('韵达快递', `43300917260${index}`, reached, mishap),
)
const twenty = Array.from({ length: 20 }, (_, index) => seed('京东物流', `JD00551200${10 + index}`, 1 + (index % 6)))
export const seededReturns = [
  seed('中通快递', '78912007788', 3),
  seed('顺丰速运', 'SF1428800902', 6),
  seed('圆通速递', 'YT7460025510', 5),
]

const parcels = (seeds: Pick<Seed, 'courier' | 'number'>[], lines = seeds.length): OrderParcel[] =>
  seeds.map(({ courier, number }, index) => ({ courier, number, line: index % lines }))

/** For the shopper's orders that travel in other ways than one ordinary parcel. */
export const seededParcels = {
  twoNumbers: parcels(twoNumbers),
  oneNumber: parcels([oneNumber, oneNumber]),
  everyState: parcels(everyState),
  unknownNumber: parcels([{ courier: '申通快递', number: '77000000000' }]),
  twenty: parcels(twenty, 4),
}

/** The times of so many stations, the last one two hours ago. */
export const stationTimes = (reached: number, last = Date.now() - 2 * hour) =>
  Array.from({ length: reached }, (_, index) => last - (reached - 1 - index) * 7.3 * hour)

/** The number of the parcel that left a warehouse so many days ago, up to 139. */
export const warehouseParcelNumber = (daysAgo: number) => String(78_913_005_100 + daysAgo)

const warehouseParcels = (): Shipment[] =>
  Array.from({ length: 140 }, (_, daysAgo) => ({
    id: warehouseParcelNumber(daysAgo),
    courier: '中通快递',
    times: daysAgo < 7 ? stationTimes(4) : stationTimes(6, Date.now() - (daysAgo - 2) * day),
  }))

export const firstShipments = (): Shipment[] => [
  ...[...twoNumbers, oneNumber, ...everyState, ...twenty, ...seededReturns].map(one => ({
    id: one.number,
    courier: one.courier,
    times: stationTimes(one.reached),
    mishap: one.mishap,
    isReturn: seededReturns.includes(one),
  })),
  ...warehouseParcels(),
]
