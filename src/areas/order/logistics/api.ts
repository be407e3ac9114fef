import type { Id } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'order_operate/checkLogisticsGoods': { send: { order_id: Id }; reply: Parcel[] | null }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `id` is the order's. */
    'pages/order/logistics': { query: { id: Id } }
  }
}

/** A parcel of an order. Several may share one tracking number. */
export interface Parcel {
  goods_logstic: { gl_status: number; gl_express_name: string; gl_courier_number: string; receive_tel: string }
  goods: { thumb: string } | null
}
