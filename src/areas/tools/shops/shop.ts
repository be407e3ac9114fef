import { readPosition } from '@/common/location/position'
import type { Place } from '@/kit/device'
import type { FoundShop } from '../api'

export const numbersOf = ({ tel }: Pick<FoundShop, 'tel'>) =>
  String(tel ?? '')
    .split(';')
    .map(number => number.trim())
    .filter(Boolean)

/** Empty if the shop has none. */
export const firstNumber = (shop: Pick<FoundShop, 'tel'>) => numbersOf(shop)[0] ?? ''

/** 950 → "0.95km". Empty if the host sent no distance. */
export function inKilometres(metres: FoundShop['distance']) {
  const distance = parseFloat(String(metres))
  return distance >= 0 ? `${(distance / 1000).toFixed(2)}km` : ''
}

/** Undefined if the shop has no usable position. */
export function placeOfShop({ lat, lng, title, address }: FoundShop): Place | undefined {
  const position = readPosition(lat, lng)
  return position && { ...position, name: title, address }
}
