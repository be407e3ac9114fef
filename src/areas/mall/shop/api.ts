type Id = string | number

declare module '@/config/request' {
  interface Api {
    'shop/shopDetails': { send: { shop_id: Id }; reply: ShopDetails }
    /** Toggles. */
    'shop/followShops': { send: { shop_id: Id } }
  }
}
declare module '@/kit/events' {
  interface Events {
    shopFollowChanged: { id: Id; isKept: boolean }
  }
}

export interface ShopDetails {
  head_image: string
  shop_name: string
  /** The user follows the shop. */
  focus: 0 | 1 | boolean
  shop_fans_num: number
  /** Three ratings, out of 5. */
  shop_description: Id
  shop_service: Id
  shop_logistics: Id
  shop_tell: string
  shop_contact_name: string
  shop_area: string
  shop_create_time: string
  /** A picture. */
  dtl_business_license: string
}
