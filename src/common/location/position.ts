import { currentPosition, permissionState, showPlace, type Place, type Position } from '@/kit/device'
import { requestPermissions } from '../device/permissions'

type Degrees = string | number | null | undefined

const fineLocation = 'android.permission.ACCESS_FINE_LOCATION'

/** Reads a position from the host or a query. Undefined if it is missing, out of range or the "0, 0" of an empty row. */
export function readPosition(lat: Degrees, lng: Degrees): Position | undefined {
  const [latitude, longitude] = [Number(lat), Number(lng)]
  const isUsable = latitude && longitude && Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
  return isUsable ? { latitude, longitude } : undefined
}

/** Undefined if the phone couldn't ask. */
export const requestLocationPermission = () => requestPermissions(fineLocation).catch(() => undefined)

/** It never prompts. */
export const hasLocationPermission = async () =>
  (await permissionState(fineLocation).catch(() => undefined)) === 'authorized'

/** The phone's position, if the user has allowed that already and the phone has one. It never prompts. */
export async function positionIfAllowed() {
  return (await hasLocationPermission()) ? currentPosition().catch(() => undefined) : undefined
}

/** Asks for the permission, then opens the place in the phone's map app, which knows the way. */
export async function leadTo(place: Place) {
  if ((await requestLocationPermission()) === 'granted') await showPlace(place)
}

/** 0.4567 → "457m", 3.14159 → "3.14km". Empty if the host sent no distance. */
export function formatDistance(kilometres: string | number | null | undefined) {
  const distance = parseFloat(String(kilometres))
  if (!(distance >= 0)) return ''
  return distance < 1 ? `${Math.round(distance * 1000)}m` : `${distance.toFixed(2)}km`
}
