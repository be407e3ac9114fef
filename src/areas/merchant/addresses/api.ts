import type { ShopId } from '../api'

declare module '@/config/request' {
  interface BusinessApi {
    'shop_address/shopList': { send: { shop_id: ShopId }; reply: ShopAddress[] }
  }
}

export interface ShopAddress {
  id: number
  name: string
  phone: string
  /** The whole line, with the names of the region. */
  address: string
  /** 1: the default address; 2: any other. */
  is_default: 1 | 2
  province: number
  city: number
  district: number
  province_name: string
  city_name: string
  district_name: string
}
