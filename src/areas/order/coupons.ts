import type { PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    /** One's own: 0 not used, 1 used, 2 expired. With `order_key` those that fit that purchase. */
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
    /** 0 takes `type_value` yuan off, 1 leaves that many percent of the price, 2 pays it all. */
    type: 0 | 1 | 2
    type_value: number
    /** The amount from which it may be used. */
    doorsill_value: number
    is_donate: 0 | 1
    /** 4: for activities. */
    use_type: number
  }
}
