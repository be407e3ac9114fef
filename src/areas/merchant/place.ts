import { readPosition, requestLocationPermission } from '@/common/location/position'
import { choosePlace } from '@/kit/device'

/** A shop's address and map point, as the host spells them: `shop_lan` is the longitude. */
export interface ShopPlace {
  dtl_address: string
  shop_lat: string | number
  shop_lan: string | number
}

/** Lets the merchant pick a place on the map, and writes it into the form. A refusal or a cancel changes nothing. */
export async function chooseLocation(form: ShopPlace) {
  if ((await requestLocationPermission()) !== 'granted') return
  const place = await choosePlace(readPosition(form.shop_lat, form.shop_lan)).catch(() => undefined)
  if (!place) return
  form.dtl_address = place.address || place.name || ''
  form.shop_lat = place.latitude
  form.shop_lan = place.longitude
}
