import { askForPlace } from '@/common/location/point'
import { readPosition } from '@/common/location/position'

/** A shop's address and map point, as the host spells them: `shop_lan` is the longitude. */
export interface ShopPlace {
  dtl_address: string
  shop_lat: string | number
  shop_lan: string | number
}

/** Lets the merchant pick a place on the map, and writes it into the form. A refusal or a cancel changes nothing. */
export async function chooseLocation(form: ShopPlace) {
  const place = await askForPlace(readPosition(form.shop_lat, form.shop_lan))
  if (!place) return
  form.dtl_address = place.address
  form.shop_lat = place.latitude
  form.shop_lan = place.longitude
}
