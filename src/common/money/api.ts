import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /**
     * The user's coupons by `status`: 0 unused, 1 used, 2 expired. With `order_key`, those usable for that purchase.
     */
    'coupon/index': {
      send: { status: 0 | 1 | 2; page: number; order_key?: string; use_type?: number }
      reply: PageOf<Coupon>
    }
  }
}

export interface Coupon {
  id: number
  end_at: string
  coupon_info: {
    name: string
    /** 0: `type_value` yuan off; 1: `type_value` percent of the price is paid; 2: free of charge. */
    type: 0 | 1 | 2
    type_value: number
    /** The minimum order amount. */
    doorsill_value: number
    is_donate: 0 | 1
    /** 4: for activities. */
    use_type: number
  }
}
