import { settings } from '@/config/settings'
import { convertPosition } from '@/kit/coordinates'
import type { Place, Position } from '@/kit/device'
import { callHost } from '@/kit/http'

/** What we read of a GeocodeJSON feature's `properties.geocoding`. */
type Geocoding = Partial<
  Record<'name' | 'label' | 'state' | 'city' | 'district' | 'street' | 'housenumber', string | null>
>
interface GeocodeJson {
  features?: { properties?: { geocoding?: Geocoding } }[]
}

function addressOf({ label, state, city, district, street, housenumber }: Geocoding) {
  // A label usually runs from the house to the country, the wrong way round for a Chinese address.
  if (!street && label) return label
  // A municipality is both the state and the city.
  return [...new Set([state, city, district, street, housenumber])].join('')
}

/** Gives a position its name and address, as far as the geocoder knows them. Without an answer it has neither. */
export async function describePosition(position: Position, { timeoutMs = 8000 } = {}): Promise<Place> {
  const { url, system } = settings.geocoder
  if (!url) return position
  const { latitude, longitude } = convertPosition(position, 'gcj02', system)
  try {
    const address = url.replace('{lat}', String(latitude)).replace('{lon}', String(longitude))
    const { text } = await callHost(address, { timeout: timeoutMs })
    const found = (JSON.parse(text) as GeocodeJson).features?.[0]?.properties?.geocoding ?? {}
    return { ...position, name: found.name || found.street || undefined, address: addressOf(found) || undefined }
  } catch {
    return position
  }
}
