import type { ShopId, ShopType } from '../api'
import type { ShopPlace } from '../place'

declare module '@/config/request' {
  interface BusinessApi {
    /** `dtl_headimage` is a path on the file CDN. */
    'shop/shopId': {
      send: { shop_id: ShopId; shop_type: ShopType }
      reply: ShopSettings & { shop_name: string; dtl_headimage: string }
    }
    /** `dtl_headimage`: paths by their upload keys; an unchanged icon has the key "0". */
    'shop/shopUpdate': { send: ShopSettings & { shop_type: ShopType; dtl_headimage: Record<string, string> } }
    /** Allowed once a month. */
    'shop/updateShopName': { send: { id: ShopId; name: string; shop_type: ShopType } }
  }
}

export interface ShopSettings extends ShopPlace {
  shop_id: ShopId
  /** What the shop sells. */
  dtl_industry: string
  dtl_contact_name: string
  dtl_tell: string
  /** "09:00 - 22:00"; empty for an online shop. */
  dtl_opentime: string
}
