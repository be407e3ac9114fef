import type { Position } from '@/kit/device'
import { table } from '../../core/tables'
import { dateTime } from '../../core/time'
import { kilometresBetween, placeAt } from '../../services/map/places'
import { storeSeeds, type StoreSeed } from './storeSeeds'
import { trades } from './trades'

/** What a local shop has beyond its row in `shops`, whose id it shares. */
export interface Store {
  id: number
  kind: StoreSeed['kind']
  /** The id of its trade. */
  category: number
  /** Left out: the merchant never placed it on the map. */
  position?: Position
  address: string
  phone: string
  hours: [opens: string, closes: string]
  /** Closed whatever the time. */
  isResting?: boolean
  pictures: string[]
}

type Seed = Pick<StoreSeed, 'id' | 'kind' | 'trade' | 'emoji' | 'latitude' | 'longitude'>

function store({ id, kind, trade, emoji, latitude, longitude }: Seed): Store {
  const position = { latitude: Number(latitude.toFixed(6)), longitude: Number(longitude.toFixed(6)) }
  const areaCode = longitude < 102 ? '0872-267' : '028-8533'
  return {
    id,
    kind,
    category: trade.id,
    position: id === 170 ? undefined : position,
    address: id % 19 === 0 ? '' : placeAt(position).label,
    phone: id % 11 === 0 ? '' : `${areaCode}${1000 + ((id * 111) % 9000)}`,
    hours: trade.hours,
    isResting: id % 14 === 0,
    pictures:
      id % 13 === 0
        ? []
        : [emoji, ...trade.offers.map(([, , picture]) => picture)].map(name => `pic/${name}.png?h=${(id * 47) % 360}`),
  }
}

/** The stores of the merchants who also have an online shop. */
const firstStores = (): Seed[] => [
  { id: 7, kind: 'epc', trade: trades[1]!, emoji: 'teacup-without-handle', latitude: 25.6937, longitude: 100.1621 },
  { id: 8, kind: 'base', trade: trades[0]!, emoji: 'pot-of-food', latitude: 25.6928, longitude: 100.1629 },
  { id: 9, kind: 'base', trade: trades[3]!, emoji: 'toolbox', latitude: 25.6946, longitude: 100.1604 },
  { id: 10, kind: 'base', trade: trades[4]!, emoji: 'bouquet', latitude: 25.6919, longitude: 100.1612 },
]

export const stores = table<Store>('stores', () => [...firstStores(), ...storeSeeds()].map(store))

export function isOpenNow({ hours: [opens, closes], isResting }: Store) {
  const now = dateTime(Date.now()).slice(11, 16)
  return !isResting && (opens < closes ? now >= opens && now < closes : now >= opens || now < closes)
}

/** The stores of the town nearest to a point, nearest first. Those without a position come last, without a distance. */
export function storesNear(point: Position) {
  const placed = stores.all
    .flatMap(store => (store.position ? [{ store, kilometres: kilometresBetween(point, store.position) }] : []))
    .toSorted((a, b) => a.kilometres - b.kilometres)
  const inTown = placed.filter(({ kilometres }) => kilometres < placed[0]!.kilometres + 50)
  const { city } = placeAt(inTown[0]?.store.position ?? point)
  const unplaced = stores.filter(({ position, address }) => !position && address.includes(city))
  return [...inTown, ...unplaced.map(store => ({ store, kilometres: undefined }))]
}
