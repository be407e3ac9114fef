declare module '@/config/request' {
  interface Api {
    'user_address/index': { reply: { list: Address[] } }
  }
}

export interface Address {
  id: number
  name: string
  phone: string
  /** Includes the region names; `raw_address` is the street alone. */
  address: string
  raw_address: string
  area_name: string
  province: number
  city: number
  district: number
  is_default: 0 | 1
}
