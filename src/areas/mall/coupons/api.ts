import type { Id, PageOf } from '@/config/request'

declare module '@/config/request' {
  interface Api {
    'coupon/give': { send: { id: Id; donee_id: Id } }
    'coupon/goods_index': { send: { coupon_user_id: Id; keyword: string; page: number }; reply: PageOf<CouponGoods> }
  }
}
declare module '@/kit/pages' {
  interface PageInputs {
    /** `id` is that of the held coupon, in both. */
    'pages/template/fuli/sendUser': { query: { id: Id } }
    'pages/template/fuli/goodsList': { query: { id: Id } }
  }
}
export interface CouponGoods {
  g_id: number
  g_image: string
  g_title: string
  /** 1: from the partners' zone. */
  is_daili: 0 | 1
  g_price: string
  /** Sold this month. */
  g_sales_sort: number
}
