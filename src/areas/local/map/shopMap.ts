import { computed, ref, shallowRef, watch } from 'vue'
import { useRecord } from '@/common/data/record'
import { placeOf } from '@/common/location/point'
import { readPosition } from '@/common/location/position'
import { request } from '@/config/request'
import type { Position } from '@/kit/device'
import { usePage } from '@/kit/pages'
import { pointFromQuery } from '../shops/shopList'

export const typeArray = [
  { value: '', text: '全部' },
  { value: 'epc', text: '体验中心' },
  { value: 'base', text: '联盟商家' },
]

/** The shops of one type around the map's centre. */
export function useShopMap() {
  const { query } = usePage<'pages/around/mapShop'>()
  const start = placeOf(pointFromQuery(query))
  const centre = shallowRef<Position>(start)
  const source = ref(typeArray.find(({ value }) => value === query.source)?.value ?? '')

  const shops = useRecord(
    () => {
      const { longitude: lan, latitude: lat } = centre.value
      return request('nearby/shopList', { source: source.value, lan, lat, page_limit: 50 })
    },
    { once: true },
  )
  watch([centre, source], shops.load)

  const markers = computed(() =>
    (shops.data?.data ?? []).flatMap(({ shop_id, shop_name, shop_address, shop_lat, shop_lan }) => {
      const position = readPosition(shop_lat, shop_lan)
      return position ? [{ id: shop_id, name: shop_name, address: shop_address, ...position }] : []
    }),
  )
  /** The shop on the card. It stays, whatever the next load brings. */
  const selected = shallowRef<(typeof markers.value)[number]>()

  return { start, centre, source, shops, markers, selected }
}
