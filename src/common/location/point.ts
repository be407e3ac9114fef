import { choosePlace, currentPosition, type Place, type Position } from '@/kit/device'
import { isText, isTextOrNumber, optional, recordWith } from '@/kit/shape'
import { storage } from '@/kit/storage'
import { describePosition } from './geocoder'
import { readPosition, requestLocationPermission } from './position'

/** The point that shops are looked for around, in gcj02. */
export interface Point {
  /** The longitude, as the host spells it. */
  lan: number
  lat: number
  poiName: string
}

declare module '@/kit/storage' {
  interface Stored {
    nearbyAddress: Point
  }
}

export const defaultPoint: Point = { lan: 104.06358, lat: 30.576459, poiName: '成都市环球中心' }

const toPoint = ({ longitude, latitude, name }: Place): Point => ({
  lan: longitude,
  lat: latitude,
  poiName: name || '当前位置',
})
export const placeOf = ({ lan, lat, poiName }: Point): Place => ({ latitude: lat, longitude: lan, name: poiName })

export function storedPoint(): Point | undefined {
  const shape = recordWith({ lan: isTextOrNumber, lat: isTextOrNumber, poiName: optional(isText) })
  const stored = storage.get('nearbyAddress', shape)
  const position = readPosition(stored?.lat, stored?.lan)
  return position && toPoint({ ...position, name: stored?.poiName })
}
/** Only the local tab stores its point; other pages keep theirs to themselves. */
export const storePoint = (point: Point) => storage.set('nearbyAddress', point)

/**
 * Where the phone is, or the default point if the user refuses or the phone has no position.
 * Undefined: the user went to the system settings, or the phone couldn't ask.
 */
export async function getLocation(): Promise<Point | undefined> {
  const permission = await requestLocationPermission()
  if (!permission || permission === 'setting') return undefined
  const place = permission === 'granted' && (await currentPosition().catch(() => undefined))
  if (!place) return defaultPoint
  // The shops wait for this answer, and they matter more than the label.
  return toPoint(place.name ? place : await describePosition(place, { timeoutMs: 2000 }))
}

/** Opens the map at `near`. Undefined: the permission was refused, or the user has picked nothing. */
async function pickOnMap(near?: Place) {
  if ((await requestLocationPermission()) !== 'granted') return undefined
  return choosePlace(near).catch(() => undefined)
}

/** Lets the user pick a point and its name. */
export async function chooseLocation(near?: Point): Promise<Point | undefined> {
  const place = await pickOnMap(near && placeOf(near))
  return place && toPoint(place)
}

/** Lets the user pick a place and its address, for a form. */
export async function askForPlace(near?: Position): Promise<(Position & { address: string }) | undefined> {
  const place = await pickOnMap(near)
  return place && { latitude: place.latitude, longitude: place.longitude, address: place.address || place.name || '' }
}
