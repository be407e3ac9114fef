import { convertPosition } from '../coordinates'
import type { Place } from '../device'
import { phone } from '../native'

export async function position() {
  const { Geolocation } = await import('@capacitor/geolocation')
  // A fix from the last minute is good enough to find shops, and it comes at once.
  const { coords } = await Geolocation.getCurrentPosition({ maximumAge: 60_000, timeout: 10_000 })
  return convertPosition(coords, 'wgs84', 'gcj02')
}

export function showPlace(place: Place) {
  const isIos = phone.platform === 'ios'
  // The iPhone's own map counts in gcj02 within China.
  const { latitude, longitude } = isIos ? place : convertPosition(place, 'gcj02', 'wgs84')
  const at = `${latitude},${longitude}`
  // A bracket in the name would end the label of a `geo:` link.
  const label = encodeURIComponent(place.name || at)
    .replaceAll('(', '%28')
    .replaceAll(')', '%29')
  location.assign(isIos ? `maps:?ll=${at}&q=${label}` : `geo:${at}?q=${at}(${label})`)
}
